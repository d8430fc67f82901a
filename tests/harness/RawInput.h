#pragma once

// Input as the window would report it, handled at once. Positions are in stage pixels. The input manager takes the
// mouse buttons only once `InputManager::FRAMES_OF_MOUSE_ECHO` frames have run.

#include <cstdint>
#include <string_view>

#include "platform/window/Keys.h"
#include "support/Geometry.h"

namespace quellan::test::input {

struct Modifiers {
    bool shift = false;
    bool control = false;
    bool alt = false;
};

void moveMouse(Point position);
void pressMouse(Point position, int clicks = 1);
/// A move with the button held.
void dragMouse(Point position, Modifiers modifiers = {});
void releaseMouse(Point position);
/// Moves there, presses and releases.
void click(Point position);
void setRightButton(bool down);
void turnWheel(Point position, double notches);

void touchDown(int finger, Point position);
void touchMove(int finger, Point position);
void touchUp(int finger, Point position);

void keyDown(std::uint32_t keyCode, Modifiers modifiers = {});
/// What the system sends on and on for a key that stays down.
void repeatKey(std::uint32_t keyCode);
void keyUp(std::uint32_t keyCode);
void pressKey(std::uint32_t keyCode, Modifiers modifiers = {});
/// Finished characters for the focused text field.
void type(std::string_view text);

} // namespace quellan::test::input
