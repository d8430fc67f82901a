#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "system/UI/XDisplayObject.h"

namespace quellan {

/// A node that hears of the buttons, check buttons and sliders below it. Each widget reports to the nearest listener
/// above it only, so a button in a list row reaches the row and not the screen.
class XControlListener : public XDisplayObject {
public:
    using XDisplayObject::XDisplayObject;

    /// Runs the button's `onClick` handler, if it has one. An override passes on the buttons that it does not know.
    virtual void onButtonClick(XButton& button) { runClickHandler(button); }
    virtual void onSliderChange(XSlider& /*slider*/) {}
    virtual void onCheckChange(XCheckButton& /*check*/) {}

protected:
    /// Handles every button of this name, present or future: `onClick("uiBtBuy", &Shop::buy)`. The handler takes the
    /// `XButton&` or nothing, and replaces an earlier one.
    void onClick(std::string_view buttonName, Method<XButton&> handler);
    /// False when the button has no handler.
    bool runClickHandler(XButton& button);

private:
    struct ClickHandler {
        std::string buttonName;
        Callback<XButton&> run;
    };

    std::vector<ClickHandler> mClickHandlers;
};

} // namespace quellan
