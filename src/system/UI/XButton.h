#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

#include "system/UI/XImage.h"
#include "system/network/IRequestHandler.h"

namespace quellan {

/// The element of the tag "button": an image that reports a tap to the screen or row above it. Handed to a request, it
/// is locked until that has been answered. The action may dispose the button or its screen.
class XButton : public XImage, public IRequestHandler {
public:
    static constexpr EventType PRESSED_EVENT = "xButtonPressedEvent";
    static constexpr std::uint32_t MULTI_PRESS_THRESHOLD = 500; ///< ms before the first repeat
    static constexpr std::uint32_t MULTI_PRESS_INTERVALL = 100; ///< ms between the first repeats

    using XImage::setText;
    using XImage::XImage;

    /// As given, so possibly a text key.
    const std::string& text() const { return mText; }
    /// Shown by the descendant "uiLabel".
    void setText(std::string_view textOrKey);
    /// Whether the action repeats, ever faster, while the button is held.
    bool multi() const { return mMulti; }
    void setMulti(bool multi) { mMulti = multi; }
    /// Whether it is held, and the pointer still so near to where it was pressed that a release would be a tap.
    bool awaitsTap() const;
    /// Disables the button until the object and all others that lock it are disposed, whatever `setEnabled` says.
    /// Unlike one that is disabled in that way, it keeps the taps, which an impatient player means for it and not for
    /// what lies below.
    void lockFor(const BaseObject& task);
    using XImage::setEnabled;
    void setEnabled(bool enabled) override;

    void applyValue(Attrib key, const Value& value) override;
    Value getAttribValue(Attrib key) const override;
    void update() override;
    bool takesTouches() const override { return enabled() || !mTasks.empty(); }
    void onTouchAction(const XUITouchAction& action, bool notifyParent = true) override;
    void onAction() override;

    void onRequestStart(NetRequest& request) override;
    void onRequestFinished(NetRequest&) override {}

private:
    void press();
    void release();
    void onTouchFinished();
    void repeatWhenDue();

    std::string mText;
    bool mMulti = false;
    bool mPressed = false;
    bool mJustReleased = false;
    std::int64_t mPressedTick = 0;
    std::int64_t mMultiPressedTick = 0;
    double mMultiFactor = 1;
    int mMultiCount = 0;
    std::vector<Weak<const BaseObject>> mTasks;
    bool mEnabledWhenFree = true;
};

} // namespace quellan
