/*
 * Fills the hint dialog from its hint and lets the hint's type decide how freely the player can
 * leave it. openReward() picks the reward and setReward() draws it; both are static because the
 * congratulation dialog shows the same panel. From loading until disposal a tag keeps the guide
 * figure away.
 */
#include "screens/tutorial/TutorialScreen.h"

#include <string>
#include <string_view>

#include "enums/PlayerResourceType.h"
#include "game/manager/StateManager.h"
#include "game/plugins/InventoryManager.h"
#include "game/plugins/Item.h"
#include "game/tutorial/TutorialManager.h"
#include "screens/tutorial/BaseTutorial.h"
#include "screens/tutorial/TED.h"
#include "support/Log.h"
#include "system/locale/Loca.h"
#include "system/utils/Utils.h"

namespace quellan {

namespace {

// The amount is a polynomial in the current phase, with its factors taken from the reward entry. A
// resource type without a case leaves the panel's icon and text as they were.
void showResource(XDisplayObject& container, const Value& reward) {
    const double amount = Utils::polynom(StateManager::instance().phase(), reward["factors"]);
    const auto show = [&](std::string_view icon, const std::string& figure, std::string_view unit) {
        container.setImage("uiImgRewardIcon", icon);
        container.setPlainText("uiTxtReward", figure + " " + Loca::translate(unit));
    };
    switch (PlayerResourceType{reward["id"].toInt()}) {
        case PlayerResourceType::MONEY:
            return show("nice_money", Loca::currency(amount), "SID_MONEY");
        case PlayerResourceType::MTX:
            return show("nice_tritium", Loca::number(amount), "SID_MTX");
        case PlayerResourceType::RESEARCH:
            return show("nice_research", Loca::number(amount), "SID_RESEARCH_POINTS");
        case PlayerResourceType::POINTS:
            return show("nice_points", Loca::number(amount), "SID_POINTS");
        default:
            return;
    }
}

} // namespace

// One solve is enough to make this absent, so a caller that needs the reward later must fetch it
// before the count rises. A tutorial without a configured reward is only logged, and its value is
// returned as it is.
Value TutorialScreen::openReward(Tutorial id) {
    const TutorialManager& manager = TutorialManager::instance();
    if (manager.getTutorialCount(id) != 0) {
        return {};
    }
    if (!manager.getReward(id).isObject()) {
        logInfo("The tutorial {} has no reward", enumName(id));
    }
    return manager.getReward(id);
}

// The panel has room for one reward: the first resource is drawn, then the first item, if the
// inventory knows it, overwrites both icon and text.
void TutorialScreen::setReward(XDisplayObject& container, const Value& entry) {
    container.setVisible("uiReward", entry["reward"].size() > 0 || entry["items"].size() > 0);
    showResource(container, entry["reward"][0]);
    if (const Item* item = InventoryManager::instance().getItem(entry["items"][0].toInt())) {
        container.setImage("uiImgRewardIcon", item->icon());
        container.setPlainText("uiTxtReward", item->name() + "\n" + item->bonusText());
    }
}

void TutorialScreen::setUp() {
    VeskScreen::setUp();
    load("Tutorial.xml");
    onClick("uiBtHowTo", &TutorialScreen::startTutorial);
}

void TutorialScreen::onLoadComplete() {
    VeskScreen::onLoadComplete();
    TED::disableTed(TED::TAG_HINT_DIALOG, true);
    setText("uiTxtTitle", mHint->title());
    setText("uiTxtMessage", mHint->text());
    setImage("uiImgTutorialPic", "compress/tutorial/" + mHint->name() + ".atf");
    setVisible("uiBtHowTo", mHint->tutorialClass() != nullptr);
    setReward(*this, openReward(mHint->rewardId()));

    // HINT_NORMAL is closeable and shows its close button. HINT_LOW and HINT_ESSENTIAL are not
    // closeable but keep the button. HINT_ULTRA loses the button too, and the glowing, wobbling
    // uiBtHowTo is what remains.
    setCloseable(mHint->type() == BaseHint::HINT_NORMAL);
    const bool compulsory = mHint->type() == BaseHint::HINT_ULTRA;
    setVisible("uiBtClose", !compulsory);
    setVisible("uiImgHowToGlow", compulsory);
    setAnimation("uiBtHowTo", compulsory ? "wobble" : "");
}

void TutorialScreen::startTutorial() {
    // The dialog stays open if the tutorial does not start.
    if (BaseTutorial::startFor(*mHint)) {
        close();
    }
}

void TutorialScreen::onDispose() {
    TED::disableTed(TED::TAG_HINT_DIALOG, false);
    VeskScreen::onDispose();
}

} // namespace quellan
