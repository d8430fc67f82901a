#include "screens/overlay/SideBlock.h"

#include <algorithm>
#include <utility>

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

void SideBlock::addTab(int id, std::string_view button, std::string_view closedImage, PanelMaker makePanel) {
    mTabs.push_back({id, button, closedImage, std::move(makePanel)});
    onClick(button, [this, id] { toggleTab(id); });
}

const SideBlock::Tab* SideBlock::findTab(int id) const {
    const auto found = std::ranges::find(mTabs, id, &Tab::id);
    return found == mTabs.end() ? nullptr : &*found;
}

void SideBlock::setHost(std::string_view name) {
    mHost = find(name);
    setScale(smartPhone() ? PHONE_SCALE : 1);
    mHost->setRelativeHeight(1 / scale());
    mHost->setY(mHost->y() / scale());
}

void SideBlock::toggleTab(int id) {
    if (!mHost) {
        return;
    }
    if (const Tab* last = findTab(mOpenTab)) {
        setImage(last->button, last->closedImage);
    }
    mOpenTab = id == mOpenTab ? 0 : id;
    const Tab* tab = findTab(mOpenTab);
    const Ref<XScreen> panel = tab ? tab->makePanel() : nullptr;
    mPanel = panel;
    if (panel) {
        setImage(tab->button, mOpenImage);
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

void SideBlock::showTab(int id, bool shown) {
    if (const Tab* tab = findTab(id)) {
        setVisible(tab->button, shown);
    }
    rearrange();
}

double SideBlock::stack() {
    double y = 0;
    for (const Tab& tab : mTabs) {
        if (XDisplayObject* button = find(tab.button); button && button->visible()) {
            button->setY(y);
            y += button->height() + TAB_GAP;
        }
    }
    return y;
}

} // namespace quellan
