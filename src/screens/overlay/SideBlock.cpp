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

void SideBlock::setPanel(const Tab& tab, const Ref<XScreen>& panel) {
    if (!mTab.button.empty()) {
        setImage(mTab.button, mTab.closedImage);
    }
    mTab = tab;
    mPanel = panel;
    if (panel) {
        setImage(tab.button, mOpenImage);
        mHost->turnTo(panel);
    }
    mTargetX = panel ? mOpenX * scale() : 0;
    translateScreenState(panel ? STATE_UNFOLDED : STATE_FOLDED); // So that the slide counts as a transition.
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
