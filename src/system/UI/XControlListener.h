// A node that hears of the buttons, check buttons and sliders below it. Each widget reports to the nearest listener
// above it only, so a button in a list row reaches the row and not the screen.
#pragma once

#include "system/UI/XDisplayObject.h"

namespace quellan {

class XControlListener : public XDisplayObject {
public:
    using XDisplayObject::XDisplayObject;

    virtual void onButtonClick(XButton& /*button*/) {}
    virtual void onSliderChange(XSlider& /*slider*/) {}
    virtual void onCheckChange(XCheckButton& /*check*/) {}
};

} // namespace quellan
