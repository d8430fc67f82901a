/*
 * Shows the economy screens, from the markers on the map to the route editor, in a game state
 * prepared for them. Changes are made on the test server or in the managers, and the client is
 * told to update where it has to learn of them. Screens are then opened with show(), or step by
 * step with tap(), waitForElement() and inspect() where one picture leads to the next. Such
 * pictures rest on what earlier steps left behind, such as a route half entered, so the order
 * within a test matters.
 */
#include <gtest/gtest.h>

#include <initializer_list>
#include <string>

#include "game/data/TransporterView.h"
#include "game/manager/TransporterManager.h"
#include "game/plugins/InventoryManager.h"
#include "game/profile/ProfileManager.h"
#include "game/schedule/ScheduleManager.h"
#include "game/tutorial/TutorialManager.h"
#include "game/world/entities/Colony.h"
#include "game/world/entities/Factory.h"
#include "game/world/entities/Transporter.h"
#include "harness/app/Gallery.h"
#include "harness/app/Home.h"
#include "screens/factory/FactoryBuild.h"
#include "screens/factory/FactoryInvest.h"
#include "screens/transporter/BuyTransporter.h"
#include "screens/transporter/TransporterTutorialMarker.h"
#include "screens/transporter/items/PlayerItemScreen.h"
#include "screens/transporter/licenses/LicenseTrade.h"
#include "screens/transporter/route/MiniSchedule.h"
#include "screens/transporter/route/ScheduleScout.h"
#include "system/UI/XText.h"

namespace quellan::test {

using enum GoodType;

TEST_P(Gallery, PlacesAndTheirPanels) {
    Factory& factory = homeFactory(FOOD);
    Factory& site = homeBuildingSite();
    // The camera goes to each place first, and 1.5 seconds pass before its miniInfo() is
    // inspected, so that the marker has time to appear.
    for (Location* place : std::initializer_list<Location*>{Colony::find(HOME), &factory}) {
        lookAt(place->pos());
        run(1500);
        inspect(place == &factory ? "marker-factory" : "marker-colony", place->miniInfo());
    }

    // Used as an opener for show(), and called directly where the chat has to be opened from the
    // panel by hand.
    const auto colonyPanel = [] { return Colony::find(HOME)->openSelector(); };
    lookAt(Colony::find(HOME)->pos());
    show("panel-colony", colonyPanel);
    show("panel-colony-good", colonyPanel, [&] { tap("uiColonySelector/uiBtGoodIn1"); });
    show("panel-colony-colonists", colonyPanel, [&] { tap("uiBtColonists"), run(1000); });
    show("panel-colony-guilds", colonyPanel, [&] { tap("uiBtGuilds"), run(1000); });
    colonyPanel();
    tap(waitForElement("uiColonySelector/uiBtChat"));
    inspect("panel-colony-chat", "uiCityChat");
    // The panel was opened without show() here, so the test closes the screens itself before it
    // goes on.
    VeskScreen::closeScreens();
    settle();
    lookAt(factory.pos());
    show("panel-factory", [&] { return factory.openSelector(); });
    show("panel-factory-good", [&] { return factory.openSelector({{"preselection", FOOD}}); });
    factory.openSelector();
    hover(waitForElement("uiTxtTimer"));
    // The tooltip's text differs in length from language to language, and it has to fit its box in
    // each one tested.
    EXPECT_TRUE(dynamic_cast<XText&>(waitForElement("uiTxtMessage")).fitsBox());
    savePng("tooltip-" + std::string(GetParam(), 2));
    show("quick-send", [&] { return make<MiniSchedule>(factory.id(), FOOD, true); });
    show("factory-invest", [&] { return make<FactoryInvest>(&factory); });
    show(
        "factory-invest-guilds", [&] { return make<FactoryInvest>(&factory); }, [&] { tap("uiTabs/uiBtGuild"); });
    lookAt(site.pos());
    // Asks for the building site's data before the screen that displays it is opened.
    site.updateData();
    show("factory-build", [&] { return make<FactoryBuild>(&site); });
}

/// The last era has the most goods and the largest figures.
struct LateGallery : Gallery {
    // The era is part of the options for the round, so the game begins in era 7 and does not have
    // to advance there.
    LateGallery() : Gallery({.round = {.era = 7}}) {}
};

// The instantiation of Gallery does not extend to fixtures derived from it, so this one needs its
// own for its tests to run.
INSTANTIATE_TEST_SUITE_P(In, LateGallery, Gallery::languages());

TEST_P(LateGallery, PlacesAndTransporters) {
    server.setResource(PlayerResourceType::MONEY, 987'654'321);
    // Goes through the same pictures twice, first with a factory that has three inputs and then
    // with one that has three outputs. The pointer to the member function serves both to find the
    // factory and to choose the name of the pictures.
    for (const auto goods : {&Factory::input, &Factory::output}) {
        Factory& factory = homeFactory([goods](const Factory& candidate) { return (candidate.*goods)().size() == 3; });
        const std::string name = goods == &Factory::input ? "late-inputs" : "late-outputs";
        lookAt(factory.pos());
        run(1000);
        factory.tell();
        inspect(name + "-marker", factory.miniInfo());
        show(name + "-panel", [&] { return factory.openSelector(); });
        show(name + "-good", [&] { return factory.openSelector({{"preselection", factory.output().front()}}); });
        show(name + "-quick-send", [&] { return make<MiniSchedule>(factory.id(), factory.output().front(), true); });
    }
    Colony& colony = *Colony::find(HOME);
    lookAt(colony.pos());
    run(1500);
    inspect("late-colony-marker", colony.miniInfo());
    show("late-colony-panel", [&] { return colony.openSelector(); });
    show("late-colony-good", [&] { return colony.openSelector({{"preselection", colony.primary().front()}}); });
    show("late-buy-transporter", [] { return make<BuyTransporter>(HOME, &firstTransporter()); });
    show("late-licence-trade", [] { return make<LicenseTrade>(GoodType{54}); });
}

TEST_P(Gallery, FleetAndRoutes) {
    server.givePlus();
    // The transporters are added on the server only. The client knows of them after the two
    // updates below.
    for (const int type : {2, 3, 4, 101}) {
        server.addTransporter(type);
    }
    TransporterManager::instance().updateAll();
    ProfileManager::instance().updateData();
    Transporter& hauler = firstTransporter();
    // Only the first transporter is sent off. The next one stays parked, which the picture of the
    // parked panel further down relies on.
    hauler.send(homeFactory(FOOD).id(), HOME, FOOD);
    // A very long word without a space shows how the list copes with a name that cannot be wrapped
    // between words.
    hauler.next().rename("Donaudampfschifffahrtsgesellschaft Nr. 7");
    run(3000);

    // The button both opens and closes its list, so it is tapped only when the content is not on
    // screen yet.
    const auto openList = [&](const std::string& button, const std::string& content) {
        if (!shown(content)) {
            tap(button);
        }
        waitForElement(content);
    };
    openList("uiBtTransporterList", "uiListTransporter");
    inspect("fleet-list", "uiRightBlockContent");
    tap("uiTransporterContainer/uiBtListSchedule");
    waitForElement("uiEditor");
    inspect("route-empty", "uiEditor");
    // Builds the route one order at a time between the pictures: first empty, then with a load
    // that has nowhere to go, and complete once it is unloaded at HOME.
    ScheduleManager::instance().load(homeFactory(FOOD).id(), FOOD);
    inspect("route-loading", "uiEditor");
    ScheduleManager::instance().unload(HOME);
    tap("uiBtMulti");
    waitForElement("uiMulti");
    inspect("route-several", "uiMulti");
    inspect("route-complete", "uiEditor");
    tap("uiEditor/uiBtClose");
    settle();
    show(
        "route-scout", [&] { return make<ScheduleScout>(&hauler); }, [&] { tap("uiChkAll"); });
    show("panel-transporter", [&] { return hauler.openSelector(); });
    hauler.openSelector();
    tap(waitForElement("uiBtPlugin"));
    tap(waitForElement("uiInventory/uiBtItem"));
    // The transporter's list is expected to hold items, whereas the player's own list further down
    // is expected to be empty.
    EXPECT_FALSE(shown("uiNoPlugins"));
    inspect("transporter-items", "uiTransporterItemScreen");
    VeskScreen::closeScreens();
    settle();
    // The marker is no screen that show() opens, so the test creates it, inspects it and disposes
    // of it by itself.
    const auto marker = make<TransporterTutorialMarker>(hauler);
    inspect("transporter-tutorial", marker);
    marker->dispose();
    show("panel-transporter-parked", [&] { return hauler.next().openSelector(); });
    show(
        "player-items", [] { return make<PlayerItemScreen>(&ProfileManager::instance()); },
        [] { EXPECT_TRUE(shown("uiNoPlugins")); });
    show("buy-transporter", [] { return make<BuyTransporter>(HOME); });
    TutorialManager::instance().setTutorialCount(Tutorial::FREE_TRANSPORTER_SLOT, 1);
    // The count was set by hand, so the event that reports a solved tutorial has to be sent by
    // hand as well for its listeners to take notice.
    TutorialManager::instance().dispatchSimpleXEvent(TutorialManager::TUTORIAL_SOLVED_EVENT);
    tap("uiBtContainerList");
    settle();
    inspect("licence-list", "uiRightBlockContent");
    // The second tap on the button closes the list, so that it is out of the way of the next
    // picture.
    tap("uiBtContainerList");
    settle();
    show("licence-trade", [] { return make<LicenseTrade>(FOOD); });

    // Opens a view of a neighbour's fleet beside the player's own, and allows two seconds for its
    // data to arrive.
    TransporterManager::instance().createView(server.neighbourIds().front());
    run(2000);
    inspect("watch-list", "uiRightBlockContent");
}

} // namespace quellan::test
