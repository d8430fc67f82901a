/*
 * Turns a hint into a row with its text and icon, and a press on it into a jump to the place where
 * the player can act. Both rest on actionFor: setUp asks it whether the row leads anywhere, and
 * openInfo asks it again for the action to run. Marker and press therefore agree as long as
 * openInfo is not overridden.
 */
#include "screens/info/WelcomeNoteContainer.h"

#include <string_view>

#include "game/profile/ProfileManager.h"
#include "game/world/World.h"
#include "screens/GameModes.h"
#include "screens/Root.h"
#include "screens/mtx/IngameShop.h"
#include "screens/mtx/LostAndFound.h"
#include "screens/transporter/BuyTransporter.h"

namespace quellan {

namespace {

using Action = void (*)();

void showHome() {
    gameModes().forceMap();
    World::instance().setCameraTarget(ProfileManager::instance().homeColonyId());
    VeskScreen::closeScreens();
}

/// Null for a note that leads nowhere.
Action actionFor(Tutorial id) {
    // A hint without a case gets null, so its row shows no marker and a press does nothing. A new
    // hint that should lead somewhere needs a case here.
    switch (id) {
        case Tutorial::COLONY_TICK_INFO:
            return showHome;
        case Tutorial::SETTLER_ACCOUNT_WARNING:
        case Tutorial::FREE_SETTLER_ACCOUNT:
        case Tutorial::STARTER_PACKAGE:
            // The lambdas must not capture anything, or they would no longer convert to the plain
            // function pointer Action. They look up what they need when pressed.
            return [] { Root::addScreen(make<IngameShop>()); };
        case Tutorial::FREE_LOTTERY:
            return [] { Root::addScreen(make<LostAndFound>()); };
        case Tutorial::AVAILABLE_RESEARCH_POINTS:
            return [] { gameModes().showResearch(); };
        case Tutorial::FREE_TRANSPORTER_SLOT:
            return [] { Root::addScreen(make<BuyTransporter>(ProfileManager::instance().homeColonyId())); };
        case Tutorial::BUILDING_READY_IN:
        case Tutorial::UPGRADE_BANK:
        case Tutorial::UPGRADE_HANGAR:
        case Tutorial::COLLECT_PRODUCTION:
        case Tutorial::UPGRADE_COM_CENTER:
        case Tutorial::SAVE_MONEY_FOR_HANGAR:
        case Tutorial::EXCEED_MONEY_LIMIT:
        case Tutorial::BUILD_YARD:
        case Tutorial::BUILD_REFINERY:
        case Tutorial::BUILD_SOMETHING:
            return [] { gameModes().showHabitat(ProfileManager::instance().id()); };
        default:
            return nullptr;
    }
}

} // namespace

WelcomeNoteContainer::WelcomeNoteContainer(XLibrary* context, BaseHint& hint, std::string_view rowTemplate)
    : XContainer(context, templateLayout(rowTemplate)), mHint(&hint) {}

void WelcomeNoteContainer::setUp() {
    XContainer::setUp();
    // The welcome screen finds a hint's row by this subject. Without it, each tick would miss the
    // row and add another.
    setSubject(mHint);
    setText("uiTxtNote", mHint->text());
    setImage("uiImgIcon", mHint->icon());
    if (!actionFor(mHint->id())) {
        setVisible("uiLocationMarker", false);
    }
    // Since openInfo is virtual, a subclass's own version is called.
    onClick("uiBtInfo", &WelcomeNoteContainer::openInfo);
}

void WelcomeNoteContainer::openInfo() {
    if (const Action action = actionFor(mHint->id())) {
        action();
    }
}

} // namespace quellan
