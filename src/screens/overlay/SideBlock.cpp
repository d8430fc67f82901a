#include "screens/overlay/SideBlock.h"

#include <initializer_list>
#include <string_view>

#include "screens/overlay/Approach.h"

namespace quellan {

namespace {

constexpr double SLIDE_UNITS_PER_SECOND = 3000;
constexpr double PHONE_SCALE = 1.5;
constexpr double TAB_GAP = 8;
constexpr std::string_view STATE_FOLDED = "foldCom";
constexpr std::string_view STATE_UNFOLDED = "unfoldCom";

} // namespace

void SideBlock::setUp() {
    XScreen::setUp();
    disableTransitions();
    mScreenStartState = STATE_FOLDED;
}

void SideBlock::moveIn() {
    mTargetX = mOpenX * scale();
    translateScreenState(STATE_UNFOLDED);
}

void SideBlock::moveOut() {
    mTargetX = 0;
    translateScreenState(STATE_FOLDED);
}

void SideBlock::update() {
    XScreen::update();
    setX(approach(x(), mTargetX, SLIDE_UNITS_PER_SECOND));
}

void SideBlock::showPanel(XDisplayObject& host, const Ref<XScreen>& panel) {
    host.addChild(panel);
    const auto removeOthers = [&host, shown = Weak<XScreen>(panel)] {
        while (host.numChildren() > 1 && shown) {
            host.removeChildAt(host.getChildAt(0) == shown ? 1 : 0);
        }
    };
    if (panel->arriving()) {
        registerXEventListener(panel, SCREEN_ARRIVED, removeOthers);
    } else {
        removeOthers();
    }
}

void SideBlock::fitToDevice(XDisplayObject& host) {
    setScale(smartPhone() ? PHONE_SCALE : 1);
    host.setRelativeHeight(1 / scale());
    host.setY(host.y() / scale());
}

double SideBlock::stack(std::initializer_list<std::string_view> buttons) {
    double y = 0;
    for (const std::string_view name : buttons) {
        if (XDisplayObject* button = find(name); button && button->visible()) {
            button->setY(y);
            y += button->height() + TAB_GAP;
        }
    }
    return y;
}

} // namespace quellan
