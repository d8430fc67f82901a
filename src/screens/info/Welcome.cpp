/*
 * Fills the welcome screen and keeps it current while it is open. setUp wires the buttons and
 * starts loading the layout, and onLoadComplete then fills in the notes, the links and the fleet's
 * figures. From there on, each tick checks the hints again and adds or disposes rows so that the
 * notes match the hints that hold. The fleet's figures are refreshed by transporter events
 * instead.
 */
#include "screens/info/Welcome.h"

#include <algorithm>
#include <array>
#include <string>
#include <string_view>
#include <utility>

#include "game/data/TransporterView.h"
#include "game/manager/TransporterManager.h"
#include "screens/info/WelcomeNoteContainer.h"
#include "screens/info/WelcomeTimedNotes.h"
#include "screens/info/WelcomeURLContainer.h"
#include "screens/tutorial/TED.h"
#include "screens/tutorial/hints/HintList.h"
#include "system/UI/XButton.h"
#include "system/UI/XList.h"
#include "system/clock/ClockManager.h"
#include "system/config/Deployment.h"
#include "system/dwh/TrackingManager.h"
#include "system/gfx/RenderManager.h"
#include "system/locale/Loca.h"
#include "system/locale/LocalisationManager.h"
#include "system/utils/Utils.h"

namespace quellan {

namespace {

/// These teach the game rather than report on it.
constexpr std::array WITHOUT_NOTE{Tutorial::WELCOME,
                                  Tutorial::REGISTER,
                                  Tutorial::CLICK_HELP_FOR_HELP,
                                  Tutorial::INVEST,
                                  Tutorial::REGISTER_FB,
                                  Tutorial::CONNECT_RANDOM_LOCATION,
                                  Tutorial::CHANGE_PRODUCTION_INTERVALL,
                                  Tutorial::USE_MAP,
                                  Tutorial::RANKING,
                                  Tutorial::DELIVERY_CHAIN};

// Picks the row class by the hint's id. The three special cases show a time that runs on, and any
// other hint gets a plain row with fixed text. A new row class takes effect only once it has a
// case here.
Ref<WelcomeNoteContainer> createContainer(XLibrary* context, BaseHint& hint) {
    switch (hint.id()) {
        case Tutorial::BUILDING_READY_IN:
            return make<WelcomeNoteBuildingReadyContainer>(context, hint);
        case Tutorial::SETTLER_ACCOUNT_WARNING:
            return make<WelcomeSettlerAccountWarningContainer>(context, hint);
        case Tutorial::COLONY_TICK_INFO:
            return make<WelcomeColonyTickContainer>(context, hint);
        default:
            return make<WelcomeNoteContainer>(context, hint);
    }
}

// Looks the view up at each call instead of keeping it. The manager must have a view by the time
// this screen is set up.
TransporterView& fleet() {
    return *TransporterManager::instance().view();
}

} // namespace

void Welcome::setUp() {
    VeskScreen::setUp();
    trackPageView();
    load("Welcome.xml");
    onClick("uiBtRepairAll", [](XButton& button) { fleet().repairAll(&button); });
    onSocialLink("uiBtFacebook", "SID_URL_FB", "facebook");
    onSocialLink("uiBtTwitter", "SID_URL_TWITTER", "twitter");
    onSocialLink("uiBtYoutube", "SID_URL_YOUTUBE", "youtube");
}

void Welcome::onSocialLink(std::string_view button, const std::string& addressKey, const std::string& label) {
    // The key and label are captured by copy because the handler outlives this call. The address
    // is translated only at the press.
    onClick(button, [addressKey, label] {
        Utils::openURL(Loca::translate(addressKey));
        TrackingManager::instance().trackEvent("external", "link", label);
    });
}

void Welcome::onLoadComplete() {
    TED::disableTed(TED::TAG_WELCOME, true);
    // Average condition and repair costs both depend on which transporters there are, so additions
    // and removals count as well as updates.
    registerXEventListener(fleet(), TransporterView::NEW_TRANSPORTER, &Welcome::updateFleet);
    registerXEventListener(fleet(), TransporterView::REMOVED_TRANSPORTER, &Welcome::updateFleet);
    registerXEventListener(TransporterManager::instance(), TransporterManager::UPDATE_EVENT, &Welcome::updateFleet);
    // Must be set before updateNotes runs, which uses it unchecked. For the same reason the screen
    // joins the clock only further down.
    mNotes = findList("uiListNotes");
    updateNotes();
    addLinks();
    updateFleet();
    ClockManager::instance().addTickObject(this);
    VeskScreen::onLoadComplete();
}

void Welcome::updateNotes() {
    // No rows are built while the rendering context is invalid. Nothing is lost by that, since a
    // later tick compares all hints again.
    if (!RenderManager::instance().isContextValid()) {
        return;
    }
    for (BaseHint* hint : HintList::instance().list()) {
        // Hints on the exclusion list are ruled out first, so their check is not even run.
        const bool holds = std::ranges::count(WITHOUT_NOTE, hint->id()) == 0 && hint->check();
        // Each row has its hint as subject, and by that it is found again. A hint that still holds
        // keeps its row, so ticks do not pile up duplicates.
        XContainer* row = mNotes->getContainer(hint);
        if (holds && !row) {
            mNotes->addContainer(createContainer(this, *hint));
        } else if (!holds && row) {
            // The loop runs over the hints and not over the rows, so a row can be disposed here
            // without upsetting it.
            row->dispose();
        }
    }
}

void Welcome::updateFleet() {
    setText("uiTxtAvgCondition", Loca::percentage(fleet().avgCondition(), 2));
    setText("uiTxtRepairCosts", Loca::currency(fleet().repairCosts()));
}

void Welcome::addLinks() {
    XList& links = *findList("uiListLinks");
    // Each link takes two entries in the list, a heading and below it the row that holds the
    // address.
    const auto addLink = [&](std::string_view heading, std::string_view rowTemplate, std::string address) {
        links.addContainer(make<XContainer>(this, templateLayout("tLinkSeperator")))
            ->setText("uiTxtSeperator", heading);
        links.addContainer(make<WelcomeURLContainer>(this, rowTemplate, std::move(address)));
    };
    addLink("SID_VOTE_FOR_US", "tPlatformVote", deployment().votingUrl);
    // The wiki is offered only for German. The test looks for "de" anywhere in the language's
    // name, so "de" and "de_DE" both match.
    if (LocalisationManager::instance().language().find("de") != std::string::npos) {
        addLink("SID_INFOS", "tPlatformWiki", Loca::translate("SID_URL_WIKI"));
    }
    addLink("SID_OTHER_PLATFORMS", "tPlatformWWW", Loca::translate("SID_URL_WEB"));
}

void Welcome::onDispose() {
    // Takes back what onLoadComplete disabled, which would otherwise outlast this screen.
    TED::disableTed(TED::TAG_WELCOME, false);
    VeskScreen::onDispose();
}

} // namespace quellan
