/*
 * Builds window events and hands them straight to the stage, so that tests can feed it mouse,
 * touch, key and text input. The functions share one sender and keep no state between calls: the
 * caller pairs presses with releases, and runs the frames.
 */
#include "harness/RawInput.h"

#include <cstdint>
#include <string>

#include "system/app/Stage.h"

namespace quellan::test::input {
namespace {

using Kind = platform::WindowEvent::Kind;

// Writes position and modifiers over what the event holds, so callers fill in just the other
// fields.
void send(platform::WindowEvent event, Point position = {}, Modifiers modifiers = {}) {
    event.x = position.x;
    event.y = position.y;
    event.shift = modifiers.shift;
    event.control = modifiers.control;
    event.alt = modifiers.alt;
    Stage::instance().dispatchInput(event);
}

} // namespace

void moveMouse(Point position) {
    send({.kind = Kind::MouseMove}, position);
}

void pressMouse(Point position, int clicks) {
    send({.kind = Kind::MouseDown, .buttonDown = true, .clicks = clicks}, position);
}

void dragMouse(Point position, Modifiers modifiers) {
    send({.kind = Kind::MouseMove, .buttonDown = true}, position, modifiers);
}

void releaseMouse(Point position) {
    send({.kind = Kind::MouseUp}, position);
}

// Moves first, so that the stage hears of the new position before the press.
void click(Point position) {
    moveMouse(position);
    pressMouse(position);
    releaseMouse(position);
}

// Sent at the default position, since the caller gives none.
void setRightButton(bool down) {
    send({.kind = down ? Kind::RightMouseDown : Kind::RightMouseUp});
}

// Two notches back, -2, become a delta of -2 * WHEEL_NOTCH.
void turnWheel(Point position, double notches) {
    send({.kind = Kind::MouseWheel, .wheelDelta = notches * platform::WindowEvent::WHEEL_NOTCH}, position);
}

void touchDown(int finger, Point position) {
    send({.kind = Kind::TouchBegin, .touchId = finger}, position);
}

// Pass the number given to `touchDown`: it is what ties the events of one finger together.
void touchMove(int finger, Point position) {
    send({.kind = Kind::TouchMove, .touchId = finger}, position);
}

void touchUp(int finger, Point position) {
    send({.kind = Kind::TouchEnd, .touchId = finger}, position);
}

void keyDown(std::uint32_t keyCode, Modifiers modifiers) {
    send({.kind = Kind::KeyDown, .keyCode = keyCode}, {}, modifiers);
}

void repeatKey(std::uint32_t keyCode) {
    send({.kind = Kind::KeyDown, .keyCode = keyCode, .repeat = true});
}

void keyUp(std::uint32_t keyCode) {
    send({.kind = Kind::KeyUp, .keyCode = keyCode});
}

void pressKey(std::uint32_t keyCode, Modifiers modifiers) {
    keyDown(keyCode, modifiers);
    keyUp(keyCode);
}

// The whole text goes in one event, with no key events around it.
void type(std::string_view text) {
    send({.kind = Kind::TextInput, .text = std::string(text)});
}

} // namespace quellan::test::input
