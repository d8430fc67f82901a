#pragma once

#include "platform/window/Window.h"

#include <cstdint>
#include <functional>
#include <map>
#include <optional>
#include <string>

struct SDL_Cursor;
union SDL_Event;

namespace quellan::platform {

/// The real window: resizable, in device pixels on dense screens, ready for an OpenGL ES context.
class DesktopWindow final : public Window {
public:
    /// The size is in the desktop's units. Throws `std::runtime_error` when there is no display.
    DesktopWindow(const std::string& title, int width, int height);
    ~DesktopWindow() override;

    void setIcon(const Picture& picture);

    int width() const override { return mWidth; }
    int height() const override { return mHeight; }
    void sleep(double milliseconds) override;

    void setDisplayState(DisplayState state) override;
    void setKeepAwake(bool keepAwake) override;

    void addCursor(const std::string& name, const Picture& picture, int hotX, int hotY) override;
    void setCursor(const std::string& name) override;

    std::string clipboardText() const override;
    void setClipboardText(const std::string& text) override;

    void setTextInput(bool active) override;
    void setCaretArea(int x, int y, int height) override;

    SDL_Window* nativeHandle() const override { return mWindow; }
    void swapBuffers() override;
    void setOverlayPainter(const std::function<void()>& paint) override;
    void reportNoGpu() override;
    void finishFrame() override;

private:
    void collectEvents() override;
    void take(const SDL_Event& event);
    void takeWindowChange(const SDL_Event& event);
    void measure();
    void setInBackground(bool inBackground);
    void reportFullScreen();
    void showWithoutGpu(const Overlay* overlay);

    SDL_Window* mWindow = nullptr;
    int mWidth = 0;
    int mHeight = 0;
    double mPixelsPerUnit = 1;
    bool mInBackground = false;
    bool mFullScreen = false;
    bool mCloseRequested = false;
    bool mTakesText = false;
    std::int64_t mInputAge = 0; ///< of the input that SDL reports next, in milliseconds
    bool mGpuShowedFrame = false;
    bool mGpuEverShowedFrame = false;
    bool mHasNoGpu = false;
    std::function<void()> mPaintOverlay;
    /// The overlay revision that is on screen by itself; 0 stands for plain black.
    std::optional<std::uint64_t> mShownRevision;
    std::map<std::string, SDL_Cursor*> mCursors;
};

} // namespace quellan::platform
