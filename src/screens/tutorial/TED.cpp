/*
 * Controls the guide figure that presents the current hint. Events from TutorialManager set or
 * clear the hint and switch the figure between awake and asleep, while updateTed() alone decides
 * whether it can be seen. Each clock tick refreshes that and, for an urgent hint, may show the
 * alert ring or open the hint unasked. A tap on the bubble or the figure opens the same hint
 * screen, except that the figure leads to the endgame once the game has ended.
 */
#include "screens/tutorial/TED.h"

#include <algorithm>
#include <iterator>
#include <string>
#include <string_view>
#include <utility>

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

// The ring appears when the count exceeds this, so on the 16th visible tick after a reset.
constexpr int TICKS_BEFORE_ALERT = 15;

/// The sprites in the speech bubble.
constexpr std::pair<Tutorial, std::string_view> ICONS[] = {
    {Tutorial::FREE_LOTTERY, "bt_round_laf"},
    {Tutorial::UPGRADE_BANK, "bt_round_mdollar"},
    {Tutorial::INVEST, "bt_round_mdollar"},
    {Tutorial::SAVE_MONEY_FOR_TRANSPORTER, "bt_round_mdollar"},
    {Tutorial::SAVE_MONEY_FOR_HANGAR, "bt_round_mdollar"},
    {Tutorial::EXCEED_MONEY_LIMIT, "bt_round_mdollar"},
    {Tutorial::UPGRADE_HANGAR, "bt_round_transporter_list"},
    {Tutorial::FREE_TRANSPORTER_SLOT, "bt_round_transporter"},
    {Tutorial::TRANSPORTER_WIDTHOUT_SHEDULE, "bt_round_transporter_wait"},
    {Tutorial::COLLECT_PRODUCTION, "bt_round_grab"},
    {Tutorial::AVAILABLE_RESEARCH_POINTS, "bt_round_microscope"},
    {Tutorial::BAD_CONDITION, "bt_round_wrench"},
    {Tutorial::UNUSED_TRANSPORTER_ITEM, "bt_round_plugin"},
    {Tutorial::BUY_PLUGIN, "bt_round_plugin"},
    {Tutorial::CONNECT_LOCATION, "bt_round_connect"},
    {Tutorial::UPGRADE_COM_CENTER, "bt_round_connect"},
    {Tutorial::CONNECT_RANDOM_LOCATION, "bt_round_connect"},
    {Tutorial::REGISTER, "bt_round_modifiy"},
    {Tutorial::REGISTER_FB, "bt_round_modifiy"},
    {Tutorial::CLICK_HELP_FOR_HELP, "bt_round_help"},
    {Tutorial::FREE_SETTLER_ACCOUNT, "bt_round_seddleraccount"},
    {Tutorial::MINI_SCHEDULE, "bt_round_schedule"},
    {Tutorial::DELIVERY_CHAIN, "bt_round_schedule"},
    {Tutorial::STARTER_PACKAGE, "bt_round_starterpack"},
    {Tutorial::CHANGE_PRODUCTION_INTERVALL, "bt_round_clock"},
    {Tutorial::LOW_TRANSPORTER_LOAD, "bt_round_weight"},
    {Tutorial::USE_MAP, "bt_round_radar"},
    {Tutorial::RANKING, "bt_round_efficiency"},
    {Tutorial::BUILD_YARD, "bt_round_white_habitat"},
    {Tutorial::BUILD_REFINERY, "bt_round_white_habitat"},
};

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
    // Starts asleep and without a hint, until a hint event arrives.
    onNoHint();
}

void TED::disableTed(std::string_view tag, bool disable) {
    // Despite its name, mTedEnabledTags collects the tags under which the guide was switched off.
    // Enabling removes only the caller's own tag, so other callers' requests stay in force.
    // Without an existing guide the call has no effect and is not remembered.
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
    // A player who has chosen to see less of the guide still gets hints of any type but
    // HINT_NORMAL. Without a hint, the sleeping figure is hidden for that player too.
    const bool essential = mHint && mHint->type() != BaseHint::HINT_NORMAL;
    setVisible(!TutorialManager::instance().isTeaching() && tedEnabled() && (essential || !lessTed()));
}

void TED::onHint(XEvent& event) {
    if (StateManager::instance().ended()) {
        return;
    }
    // The same hint may be reported again; it then only keeps the figure awake and does not
    // restart the alert count or become news once more.
    if (BaseHint* hint = event.subjectAs<BaseHint>(); hint != mHint.get()) {
        mHint = hint;
        resetAlert();
        mHasNews = true;
        setImage("uiImgNewTedInfo", getIcon(hint->id()));
        blubb();
        // The welcome goes straight into its tutorial, without waiting for a tap or for tick().
        if (hint->id() == Tutorial::WELCOME) {
            BaseTutorial::startFor(*hint);
        }
    }
    showAwake(true);
}

void TED::onNoHint() {
    // Because the hint is forgotten, the same one counts as new when it next arrives.
    mHint = nullptr;
    resetAlert();
    showAwake(false);
}

void TED::onTutorialStart() {
    resetAlert();
    // Once a tutorial has started, the present hint no longer opens by itself.
    mHasNews = false;
    updateTed();
}

void TED::showAwake(bool awake) {
    const std::string_view figure = awake ? "ui_ted" : "compress/ted_zzz.atf";
    // In the endgame the flag picture replaces both the awake and the sleeping figure.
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
    // A hint stops being urgent as soon as its tutorial has a count above 0.
    return mHint && mHint->type() != BaseHint::HINT_NORMAL &&
           TutorialManager::instance().getTutorialCount(mHint->id()) == 0;
}

void TED::tick() {
    updateTed();
    if (!visible()) {
        return;
    }
    // Ticks while the guide is hidden return before this, so they do not bring the alert closer.
    ++mTickCount;
    if (!isUrgent()) {
        return;
    }
    if (mTickCount > TICKS_BEFORE_ALERT) {
        setVisible("uiAlertRing", true);
    }
    // The news flag is cleared before opening, so a hint opens by itself at most once. While an
    // interruption is not allowed the flag stays set, and later ticks try again.
    if (mHasNews && mayInterrupt()) {
        mHasNews = false;
        openHint();
    }
}

bool TED::mayInterrupt() const {
    // Relies on mHint being set, which tick() has ensured through isUrgent(). A hint that leads to
    // no tutorial does not interrupt the player.
    return !lessTed() && !TutorialManager::instance().current() && mHint->tutorialClass() &&
           TutorialMarker::takesTaps(findSafe("uiBtTutorialGuy"));
}

void TED::onFigureClick() {
    // onHint() takes no more hints after the end, so the figure offers the endgame screen instead.
    if (StateManager::instance().ended()) {
        Root::addScreen(make<Endgame>());
    } else {
        openHint();
    }
}

void TED::openHint() {
    // A tap on the sleeping figure finds no hint and does nothing.
    if (mHint) {
        Root::addScreen(make<TutorialScreen>(*mHint));
    }
}

std::string_view TED::getIcon(Tutorial id) {
    const auto found = std::ranges::find(ICONS, id, [](const auto& entry) { return entry.first; });
    // Hints without an entry get the exclamation mark: CONNECT_LOCATION yields bt_round_connect,
    // while WELCOME is not in the table and falls back.
    return found == std::end(ICONS) ? "bt_round_white_exclamation" : found->second;
}

} // namespace quellan
