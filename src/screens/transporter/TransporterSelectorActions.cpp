/*
 * Connects the buttons of the transporter panel to what they do: plugins, boost, sale, name,
 * route, repair and paging. Handlers look up the transporter when they are clicked, so they stay
 * valid after setID has switched the panel. Selling and renaming wait for a dialog and go on in
 * its callback, and the plugin screen reports its closing through an event that restores the
 * panel's normal state.
 */
#include "game/Notices.h"
#include "game/profile/ProfileManager.h"
#include "game/schedule/ScheduleManager.h"
#include "game/world/entities/Transporter.h"
#include "screens/EnterText.h"
#include "screens/PopUp.h"
#include "screens/Root.h"
#include "screens/transporter/BuyTransporter.h"
#include "screens/transporter/TransporterItemScreen.h"
#include "screens/transporter/TransporterSelector.h"
#include "system/UI/XButton.h"
#include "system/dwh/TrackingManager.h"
#include "system/locale/Loca.h"

namespace quellan {

namespace {

void track(std::string_view action) {
    TrackingManager::instance().trackEvent("transporter", action, "selector");
}

} // namespace

void TransporterSelector::listenToButtons() {
    onOwnersClick("uiBtPlugin", &TransporterSelector::openPlugins);
    onOwnersClick("uiBtBoost", &TransporterSelector::toggleBoost);
    onOwnersClick("uiBtSell", &TransporterSelector::askToSell);
    onOwnersClick("uiBtName", &TransporterSelector::askForName);
    onOwnersClick("uiBtSchedule", &TransporterSelector::editRoute);
    // Registered directly, because repairing is open to players who do not own the transporter.
    onClick("uiBtMaintenance", [this] {
        track("repair");
        transporter()->repair();
    });
    onClick("uiBtNext", [this] { setID(transporter()->next().id()); });
    onClick("uiBtPrevious", [this] { setID(transporter()->previous().id()); });
}

void TransporterSelector::onOwnersClick(std::string_view button, void (TransporterSelector::*action)()) {
    // The member pointer is called only if the transporter shown at that moment is the player's
    // own; otherwise a notice appears and the action, with its tracking, does not run.
    onClick(button, [this, action] {
        if (transporter()->playerTransporter()) {
            (this->*action)();
        } else {
            Notices::toast("SID_SI_TRANSPORTER_NOT_ACCESSIBLE", "bt_round_watchtransport");
        }
    });
}

void TransporterSelector::openPlugins() {
    track("plugin");
    if (mItemScreen) {
        return;
    }
    mItemScreen = addChild(make<TransporterItemScreen>(transporter()));
    translateScreenState(STATE_PLUGIN);
    registerXEventListener(mItemScreen, SCREEN_CLOSED, [this] {
        // Clearing the pointer makes the test at the top pass again, so the plugins can be
        // reopened.
        mItemScreen = nullptr;
        translateScreenState(STATE_NORMAL);
    });
}

void TransporterSelector::toggleBoost() {
    track("toggleBoost");
    transporter()->toggleBoost();
}

void TransporterSelector::askToSell() {
    Transporter& offered = *transporter();
    // The callback keeps the transporter that was offered, whatever the panel shows by the time of
    // the answer.
    const auto onAnswer = [&offered](int result) {
        if (result == PopUp::RESULT_A) {
            track("sell");
            offered.sell();
        } else if (result == PopUp::RESULT_B) {
            Root::addScreen(make<BuyTransporter>(ProfileManager::instance().homeColonyId(), &offered));
        }
    };
    const std::string question = Loca::translate("SID_SELL_TRANSPORTER_MESSAGE", {offered.name(), offered.sellPrice()});
    Root::addScreen(PopUp::createABPopUp("SID_SELL_TRANSPORTER", question, "SID_SELL", "SID_REPLACE",
                                         {&offered, onAnswer}, offered.icon()));
}

void TransporterSelector::askForName() {
    const auto onAnswer = [this](const std::optional<std::string>& name) {
        // A cancelled or empty entry is dropped before it is tracked.
        if (name && !name->empty() && transporter()) {
            track("rename");
            transporter()->rename(*name, findButton("uiBtName"));
        }
    };
    addChild(make<EnterText>("SID_RENAME_TRANSPORTER_TITLE", "SID_RENAME_TRANSPORTER_MESSAGE", transporter()->name(),
                             EnterText::ResultCallback{this, onAnswer}));
}

void TransporterSelector::editRoute() {
    track("schedule");
    // The highlighted route goes out with the panel, before the editor takes over.
    close();
    ScheduleManager::instance().start(entityId());
}

} // namespace quellan
