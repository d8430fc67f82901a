#pragma once

#include "system/UI/XButton.h"

namespace quellan {

/// The element of the tag "check": a button whose tap flips a value, which it shows through the states "set" and
/// "unset".
class XCheckButton : public XButton {
public:
    static constexpr EventType CHECK_CHANGE_EVENT = "XCheckButton:change";
    static constexpr EventType CHECK_SET_EVENT = "XCheckButton:set";
    static constexpr EventType CHECK_UNSET_EVENT = "XCheckButton:unset";

    using XButton::XButton;

    bool value() const { return mValue; }
    /// Tells nobody.
    void setValue(bool value);

    void onAction() override;

private:
    bool mValue = false;
};

} // namespace quellan
