#pragma once

#include <string>

#include "platform/window/Window.h"

namespace quellan::platform {

/// A window without a screen. It gets only the events that are posted to it, and remembers what it
/// was asked to do.
class HeadlessWindow final : public Window {
public:
    static constexpr int DEFAULT_WIDTH = 1280;
    static constexpr int DEFAULT_HEIGHT = 720;

    explicit HeadlessWindow(int width = DEFAULT_WIDTH, int height = DEFAULT_HEIGHT) : mWidth(width), mHeight(height) {}

    int width() const override { return mWidth; }
    int height() const override { return mHeight; }
    /// Changes the size at once and posts the `Resize` event.
    void resize(int width, int height);
    void sleep(double) override {}

    void setDisplayState(DisplayState state) override;
    void setKeepAwake(bool keepAwake) override { mKeepAwake = keepAwake; }
    bool keepAwake() const { return mKeepAwake; }
    void enterImmersiveMode() override { mImmersive = true; }
    bool immersive() const { return mImmersive; }
    void setOrientation(Orientation orientation) override { mOrientation = orientation; }
    Orientation orientation() const { return mOrientation; }

    void addCursor(const std::string&, const Picture&, int, int) override {}
    void setCursor(const std::string& name) override { mCursor = name; }
    const std::string& cursor() const { return mCursor; }

    std::string clipboardText() const override { return mClipboard; }
    void setClipboardText(const std::string& text) override { mClipboard = text; }

    void setTextInput(bool) override {}

private:
    int mWidth;
    int mHeight;
    bool mKeepAwake = false;
    bool mImmersive = false;
    Orientation mOrientation = Orientation::Upright;
    std::string mCursor;
    std::string mClipboard;
};

} // namespace quellan::platform
