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

void SideBlock::setHost(std::string_view name) {
    mHost = find(name);
    setScale(smartPhone() ? PHONE_SCALE : 1);
    mHost->setRelativeHeight(1 / scale());
    mHost->setY(mHost->y() / scale());
}

void SideBlock::slide(double targetX, std::string_view state) {
    mTargetX = targetX;
    translateScreenState(state);
}

void SideBlock::slideIn(const Ref<XScreen>& panel) {
    slide(mOpenX * scale(), STATE_UNFOLDED);
    mHost->addChild(panel);
    const auto removeOthers = [this, shown = Weak<XScreen>(panel)] {
        while (mHost->numChildren() > 1 && shown) {
            mHost->removeChildAt(mHost->getChildAt(0) == shown ? 1 : 0);
        }
    };
    if (panel->arriving()) {
        registerXEventListener(panel, SCREEN_ARRIVED, removeOthers);
    } else {
        removeOthers();
    }
}

void SideBlock::slideOut() {
    slide(0, STATE_FOLDED);
}

void SideBlock::update() {
    XScreen::update();
    setX(approach(x(), mTargetX, SLIDE_UNITS_PER_SECOND));
    if (mHost && mTargetX == 0 && x() == 0) {
        mHost->removeChildren(/*disposeThem=*/false);
    }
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
