#pragma once

#include "platform/device/DeviceFacts.h"
#include "platform/window/Overlay.h"
#include "platform/window/WindowEvent.h"

#include <deque>
#include <functional>
#include <optional>
#include <string>
#include <utility>

struct SDL_Window;

namespace quellan::platform {

struct Picture;

enum class DisplayState { Normal, FullScreen, FullScreenInteractive };

/// The client's one window and what comes with it: input, cursors, the clipboard and the facts of
/// the device. `DesktopWindow` is the real one, `HeadlessWindow` stands in where there is no screen.
class Window {
public:
    Window() = default;
    Window(const Window&) = delete;
    Window& operator=(const Window&) = delete;
    virtual ~Window() = default;

    /// In device pixels.
    virtual int width() const = 0;
    virtual int height() const = 0;

    /// The next event, if one is waiting.
    std::optional<WindowEvent> nextEvent();
    /// Queues an event as if the system had sent it.
    void post(WindowEvent event) { mEvents.push_back(std::move(event)); }
    /// Sleeps for the time given, or until the window comes back from the background or is closed.
    virtual void sleep(double milliseconds) = 0;

    /// The change is reported later, by a `FullScreen` event.
    virtual void setDisplayState(DisplayState state) = 0;
    virtual void setKeepAwake(bool keepAwake) = 0;
    /// Hides a phone's system bars; see `DeviceFacts::supportsImmersiveMode`.
    virtual void enterImmersiveMode() {}
    /// Turns the picture on a device that can be turned.
    virtual void setOrientation(Orientation) {}

    virtual void addCursor(const std::string& name, const Picture& picture, int hotX, int hotY) = 0;
    /// A name that was never added gives the system's arrow.
    virtual void setCursor(const std::string& name) = 0;

    virtual std::string clipboardText() const = 0;
    virtual void setClipboardText(const std::string& text) = 0;

    /// Switches text events, the input method and the soft keyboard on or off.
    virtual void setTextInput(bool active) = 0;
    /// Tells the input method where to show its suggestions.
    virtual void setCaretArea(int /*x*/, int /*y*/, int /*height*/) {}

    const DeviceFacts& device() const { return mDevice; }
    DeviceFacts& device() { return mDevice; }

    /// For the GPU context: the window to draw into, or null when there is no screen.
    virtual SDL_Window* nativeHandle() const { return nullptr; }
    /// For the GPU context: what to blend over the frame before showing it, or null.
    const Overlay* overlay() const { return mOverlaySource ? mOverlaySource->overlay() : nullptr; }
    /// For the GPU context: shows the frame that it has drawn.
    virtual void swapBuffers() {}
    /// For the GPU context, as long as it lives: how to draw the overlay by itself. Nothing else may then draw into
    /// the window.
    virtual void setOverlayPainter(const std::function<void()>& /*paint*/) {}
    /// Tells the window that it gets no GPU context, and has to show the overlay by its own means.
    virtual void reportNoGpu() {}

    void setOverlaySource(OverlaySource* source) { mOverlaySource = source; }
    /// Ends a frame. When the GPU showed nothing in it, the overlay is shown by itself, on black.
    virtual void finishFrame() {}

protected:
    /// Posts whatever the system has reported since the last call.
    virtual void collectEvents() {}

private:
    std::deque<WindowEvent> mEvents;
    DeviceFacts mDevice;
    OverlaySource* mOverlaySource = nullptr;
};

} // namespace quellan::platform
