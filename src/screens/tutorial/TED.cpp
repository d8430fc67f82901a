#include "screens/tutorial/TED.h"

#include <string>
#include <string_view>

#include "game/manager/StateManager.h"
#include "game/profile/ProfileManager.h"
#include "game/tutorial/TutorialManager.h"
#include "screens/Root.h"
#include "screens/overlay/Endgame.h"
#include "screens/tutorial/BaseTutorial.h"
#include "screens/tutorial/TutorialMarker.h"
#include "screens/tutorial/TutorialScreen.h"
#include "system/clock/ClockManager.h"

namespace quellan {

namespace {

constexpr int TICKS_BEFORE_ALERT = 15;

} // namespace

void TED::setUp() {
    VeskScreen::setUp();
    disableTransitions();
    load("TED.xml");
    onClick("uiBtTedBubble", &TED::openHint);
    onClick("uiBtTutorialGuy", &TED::onFigureClick);
}

void TED::onLoadComplete() {
    VeskScreen::onLoadComplete();
    ClockManager::instance().addTickObject(this);
    TutorialManager& manager = TutorialManager::instance();
    manager.start();
    registerXEventListener(manager, TutorialManager::HINT_EVENT, &TED::onHint);
    registerXEventListener(manager, TutorialManager::NO_HINT_EVENT, &TED::onNoHint);
    registerXEventListener(manager, TutorialManager::START_TUTORIAL_EVENT, &TED::onTutorialStart);
    registerXEventListener(manager, TutorialManager::END_TUTORIAL_EVENT, &TED::updateTed);
    registerXEventListener(ProfileManager::instance(), ProfileManager::SETTING_CHANGED_EVENT, &TED::updateTed);
    setVisible("uiImgServerType", false);
    onNoHint();
}

void TED::disableTed(std::string_view tag, bool disable) {
    if (TED* guide = existing()) {
        if (disable) {
            guide->mTedEnabledTags.emplace(tag);
        } else {
            guide->mTedEnabledTags.erase(std::string(tag));
        }
        guide->updateTed();
    }
}

bool TED::lessTed() {
    return ProfileManager::instance().getSetting(ProfileSettings::HIDE_TED).truthy();
}

void TED::updateTed() {
    const bool essential = mHint && mHint->type() != BaseHint::HINT_NORMAL;
    setVisible(!TutorialManager::instance().isTeaching() && tedEnabled() && (essential || !lessTed()));
}

void TED::onHint(XEvent& event) {
    if (StateManager::instance().ended()) {
        return;
    }
    if (BaseHint* hint = event.subjectAs<BaseHint>(); hint != mHint.get()) {
        mHint = hint;
        resetAlert();
        mHasNews = true;
        setImage("uiImgNewTedInfo", getIcon(hint->id()));
        blubb();
        if (hint->id() == Tutorial::WELCOME) {
            BaseTutorial::startFor(*hint);
        }
    }
    showAwake(true);
}

void TED::onNoHint() {
    mHint = nullptr;
    resetAlert();
    showAwake(false);
}

void TED::onTutorialStart() {
    resetAlert();
    mHasNews = false;
    updateTed();
}

void TED::showAwake(bool awake) {
    const std::string_view figure = awake ? "ui_ted" : "compress/ted_zzz.atf";
    setImage("uiImgTutorialGuy", StateManager::instance().endgame() ? "compress/ted_flag.atf" : figure);
    setVisible("uiImgTutorialSpotlight", awake);
    setVisible("uiTedBubble", awake);
    updateTed();
}

void TED::resetAlert() {
    mTickCount = 0;
    setVisible("uiAlertRing", false);
}

bool TED::isUrgent() const {
    return mHint && mHint->type() != BaseHint::HINT_NORMAL &&
           TutorialManager::instance().getTutorialCount(mHint->id()) == 0;
}

void TED::tick() {
    updateTed();
    if (!visible()) {
        return;
    }
    ++mTickCount;
    if (!isUrgent()) {
        return;
    }
    if (mTickCount > TICKS_BEFORE_ALERT) {
        setVisible("uiAlertRing", true);
    }
    if (mHasNews && mayInterrupt()) {
        mHasNews = false;
        openHint();
    }
}

bool TED::mayInterrupt() const {
    return !lessTed() && !TutorialManager::instance().current() && mHint->tutorialClass() &&
           TutorialMarker::takesTaps(findSafe("uiBtTutorialGuy"));
}

void TED::onFigureClick() {
    if (StateManager::instance().ended()) {
        Root::addScreen(make<Endgame>());
    } else {
        openHint();
    }
}

void TED::openHint() {
    if (mHint) {
        Root::addScreen(make<TutorialScreen>(*mHint));
    }
}

std::string_view TED::getIcon(Tutorial id) {
    switch (id) {
        case Tutorial::FREE_LOTTERY:
            return "bt_round_laf";
        case Tutorial::UPGRADE_BANK:
        case Tutorial::INVEST:
        case Tutorial::SAVE_MONEY_FOR_TRANSPORTER:
        case Tutorial::SAVE_MONEY_FOR_HANGAR:
        case Tutorial::EXCEED_MONEY_LIMIT:
            return "bt_round_mdollar";
        case Tutorial::UPGRADE_HANGAR:
            return "bt_round_transporter_list";
        case Tutorial::FREE_TRANSPORTER_SLOT:
            return "bt_round_transporter";
        case Tutorial::TRANSPORTER_WIDTHOUT_SHEDULE:
            return "bt_round_transporter_wait";
        case Tutorial::COLLECT_PRODUCTION:
            return "bt_round_grab";
        case Tutorial::AVAILABLE_RESEARCH_POINTS:
            return "bt_round_microscope";
        case Tutorial::BAD_CONDITION:
            return "bt_round_wrench";
        case Tutorial::UNUSED_TRANSPORTER_ITEM:
        case Tutorial::BUY_PLUGIN:
            return "bt_round_plugin";
        case Tutorial::CONNECT_LOCATION:
        case Tutorial::UPGRADE_COM_CENTER:
        case Tutorial::CONNECT_RANDOM_LOCATION:
            return "bt_round_connect";
        case Tutorial::REGISTER:
        case Tutorial::REGISTER_FB:
            return "bt_round_modifiy";
        case Tutorial::CLICK_HELP_FOR_HELP:
            return "bt_round_help";
        case Tutorial::FREE_SETTLER_ACCOUNT:
            return "bt_round_seddleraccount";
        case Tutorial::MINI_SCHEDULE:
        case Tutorial::DELIVERY_CHAIN:
            return "bt_round_schedule";
        case Tutorial::STARTER_PACKAGE:
            return "bt_round_starterpack";
        case Tutorial::CHANGE_PRODUCTION_INTERVALL:
            return "bt_round_clock";
        case Tutorial::LOW_TRANSPORTER_LOAD:
            return "bt_round_weight";
        case Tutorial::USE_MAP:
            return "bt_round_radar";
        case Tutorial::RANKING:
            return "bt_round_efficiency";
        case Tutorial::BUILD_YARD:
        case Tutorial::BUILD_REFINERY:
            return "bt_round_white_habitat";
        default:
            return "bt_round_white_exclamation";
    }
}

} // namespace quellan
