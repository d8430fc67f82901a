#pragma once

#include "platform/window/Window.h"
#include "system/app/StageEvent.h"
#include "system/basic/Singleton.h"
#include "system/events/XEventDispatcher.h"

#include <cstdint>
#include <memory>
#include <set>

namespace quellan {

class StageContainer;
class StageLayer;
class StageObject;

/// The window as the engine sees it: its size in pixels, its raw events and the 2D layer above the GPU's picture.
/// Nothing is scaled, the origin is the top-left corner and the background is black. Until a window is attached it
/// stands on a headless one.
class Stage final : public XEventDispatcher, public Singleton<Stage> {
public:
    // These are sent as `StageEvent`s, between frames.
    static constexpr EventType MOUSE_DOWN = "mouseDown";
    static constexpr EventType MOUSE_UP = "mouseUp";
    static constexpr EventType MOUSE_MOVE = "mouseMove";
    static constexpr EventType MOUSE_WHEEL = "mouseWheel";
    static constexpr EventType RIGHT_MOUSE_DOWN = "rightMouseDown";
    static constexpr EventType RIGHT_MOUSE_UP = "rightMouseUp";
    static constexpr EventType TOUCH_BEGIN = "touchBegin";
    static constexpr EventType TOUCH_MOVE = "touchMove";
    static constexpr EventType TOUCH_END = "touchEnd";
    static constexpr EventType KEY_DOWN = "keyDown";
    static constexpr EventType KEY_UP = "keyUp";
    static constexpr EventType TEXT_INPUT = "textInput";
    static constexpr EventType TEXT_COMPOSITION = "textComposition";
    static constexpr EventType RESIZE = "resize";
    static constexpr EventType ACTIVATE = "activate";
    static constexpr EventType DEACTIVATE = "deactivate";
    static constexpr EventType FULL_SCREEN = "fullScreen";
    static constexpr EventType FULL_SCREEN_ACCEPTED = "fullScreenInteractiveAccepted";
    static constexpr EventType ACCELERATION = "acceleration";
    static constexpr EventType ATTITUDE = "devicemotion:update:euler";
    /// The application is about to end, unless a listener calls `preventDefault`.
    static constexpr EventType EXITING = "exiting";

    /// Sent without data before every frame of the clock.
    static constexpr EventType ENTER_FRAME = "enterFrame";

    static constexpr int DEFAULT_FRAME_RATE = 60;

    /// Replaces the window. Do this before anything is drawn.
    void attach(std::shared_ptr<platform::Window> window);
    platform::Window& window() const { return *mWindow; }
    /// For the GPU context, which has to keep its window alive.
    const std::shared_ptr<platform::Window>& sharedWindow() const { return mWindow; }

    int width() const { return mWindow->width(); }
    int height() const { return mWindow->height(); }

    int frameRate() const { return mFrameRate; }
    void setFrameRate(int framesPerSecond) { mFrameRate = framesPerSecond; }

    StageContainer& layer() const;
    /// The object that is offered all input first, or null.
    StageObject* focus() const;
    void setFocus(StageObject* object);
    /// Clears the focus if the object has it.
    void releaseFocus(const StageObject& object);

    /// Sends on the window's waiting events, and then `ENTER_FRAME`.
    void beginFrame();
    /// Handles one event at once, as if the window had reported it.
    void dispatchInput(const platform::WindowEvent& input);

    /// Sends `EXITING`; unless that is prevented, the main loop ends after this frame.
    void requestExit();
    bool exitRequested() const { return mExitRequested; }

private:
    void setUp() override;
    void onDispose() override;
    bool focusTakes(const platform::WindowEvent& input);

    std::shared_ptr<platform::Window> mWindow;
    Ref<StageLayer> mLayer;
    Ref<StageObject> mFocus;
    /// The held keys whose press the listeners saw. They see the release too, whoever has the focus by then.
    std::set<std::uint32_t> mKeysSent;
    int mFrameRate = DEFAULT_FRAME_RATE;
    bool mExitRequested = false;
};

} // namespace quellan
