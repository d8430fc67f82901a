// The overlay stays usable beside the screens that do not block it, in every shape of the window.

#include <fmt/core.h>
#include <gtest/gtest.h>

#include <functional>
#include <initializer_list>
#include <span>
#include <string>
#include <vector>

#include "game/habitat/HabitatManager.h"
#include "game/profile/ProfileManager.h"
#include "game/schedule/ScheduleManager.h"
#include "game/world/entities/Colony.h"
#include "game/world/entities/Factory.h"
#include "game/world/entities/Transporter.h"
#include "harness/LayoutCheck.h"
#include "harness/app/Game.h"
#include "harness/app/Home.h"
#include "screens/Root.h"
#include "screens/ShortInfo.h"
#include "screens/factory/FactoryBuild.h"
#include "screens/factory/FactoryInvest.h"
#include "screens/habitat/BuildingMiniInfo.h"
#include "screens/habitat/HabitatRenderer.h"
#include "screens/mtx/IngameShop.h"
#include "screens/mtx/LostAndFound.h"
#include "screens/transporter/TransporterTutorialMarker.h"
#include "screens/transporter/route/MiniSchedule.h"
#include "screens/tutorial/TutorialFinished.h"
#include "screens/tutorial/TutorialScreen.h"
#include "system/UI/XUIManager.h"
#include "tutorial/GuidedGame.h"

namespace quellan::test {
namespace {

using enum GoodType;
using Paths = std::vector<std::string>;

// Checks in several window shapes that the overlay can still be used while panels, the chat,
// dialogs or a toast are up. Where touch matters, liesOpen asks the hit test what a finger would
// reach; where sight matters, tests compare the drawn rectangles. Both kinds run through inEach,
// which resizes the window, lets the layout follow, runs the check and saves a picture. It ends by
// restoring the usual shape, which the taps between two checks rely on.
struct Shape {
    const char* name;
    int width;
    int height;
};
// Ordered from narrow to wide, because tests drop the narrow ones with subspan: subspan(1) leaves
// out 4:3, subspan(2) keeps 16:9 and 21:9. A new shape has to keep that order, and the index used
// for USUAL has to follow.
constexpr Shape SHAPES[] = {{"4x3", 1024, 768}, {"16x10", 1280, 800}, {"16x9", 1280, 720}, {"21x9", 1680, 720}};
constexpr Shape USUAL = SHAPES[2];

const Paths TOP_AND_DOCK = {"uiResearchCounter", "uiBtMoney", "uiBtPlusAccountBlock", "uiBtOpenHabitat", "uiBtShop"};
const Paths RIGHT_SIDE = {"uiRightBlockContent", "uiBtTransporterList", "uiBtMap", "uiBtTutorialGuy"};
const Paths LEFT_SIDE = {"uiBtChatButton", "uiBtAvatar"};

class Overlaps : public GameTest {
protected:
    void SetUp() override {
        playToMap();
        // The plus account's block is among the elements in TOP_AND_DOCK and shows only while such
        // an account runs, so it is given and fetched before any check.
        server.givePlus();
        ProfileManager::instance().updateData();
        rest();
    }

    // Waits for the requests first and then for the movement they may have set off, so that
    // nothing is measured while it still slides.
    void rest() {
        server.settle();
        run(1500);
    }

    /// Whether the element is on screen, and a touch anywhere on it reaches it.
    static bool liesOpen(XDisplayObject& element) {
        const Rectangle box = drawnBox(element);
        XUIManager& root = XUIManager::instance();
        // Nine points are probed, a little inside the edges. For a box at x 100 that is 200 wide,
        // they lie at x 106, 200 and 294.
        for (const double across : {0.03, 0.5, 0.97}) {
            for (const double down : {0.03, 0.5, 0.97}) {
                const XDisplayObject* hit =
                    XUIManager::findInBounds(root, box.x + across * box.width, box.y + down * box.height);
                // A hit on a child counts as a hit on the element, so the search climbs the
                // parents. It ends with null when the touch met nothing or something outside the
                // element, and one such point is enough to fail.
                while (hit && hit != &element) {
                    hit = hit->parent();
                }
                if (!hit) {
                    return false;
                }
            }
        }
        return true;
    }

    void inEach(std::span<const Shape> shapes, const std::string& view, const std::function<void()>& check) {
        rest();
        for (const Shape& shape : shapes) {
            // The same check runs for several views and shapes, so a failure has to name the pair
            // it belongs to.
            SCOPED_TRACE(view + " at " + shape.name);
            resize(shape.width, shape.height);
            run(500);
            check();
            // Saved after the check, under a name such as shape-map-4x3.
            savePng(fmt::format("shape-{}-{}", view, shape.name));
        }
        resize(USUAL.width, USUAL.height);
    }

    void expectOpen(const std::string& view, std::initializer_list<Paths> groups,
                    std::span<const Shape> shapes = SHAPES) {
        // Capturing the groups by reference is fine because inEach runs the check before it
        // returns, while the caller's list still exists.
        inEach(shapes, view, [&] {
            for (const Paths& group : groups) {
                for (const std::string& path : group) {
                    // Looked up again in each shape, since a resize may change the layout.
                    EXPECT_TRUE(liesOpen(element(path))) << path;
                }
            }
        });
    }
};

TEST_F(Overlaps, PanelsLeaveTheOverlayFree) {
    const auto check = [&](const std::string& view) { expectOpen(view, {TOP_AND_DOCK, RIGHT_SIDE, LEFT_SIDE}); };
    // For panels that are put on the screen directly instead of through a button.
    const auto open = [&](const std::string& view, const Ref<XScreen>& screen) {
        Root::addScreen(screen);
        check(view);
    };
    // The bare map comes first: if this fails, the fault is in the overlay and not in a panel.
    check("map");
    Colony::find(HOME)->openSelector();
    check("colony");
    tap("uiBtColonists");
    check("colonists");
    Colony::find(HOME)->openSelector({{"preselection", FOOD}});
    check("colony-good");

    firstTransporter().openSelector();
    check("transporter");
    tap("uiBtPlugin");
    check("plugins");

    Factory& factory = homeFactory(FOOD);
    factory.openSelector();
    check("factory");
    tap("uiBtOutput1");
    check("factory-good");
    open("invest", make<FactoryInvest>(&factory));
    open("quick-send", make<MiniSchedule>(factory.id(), FOOD, true));
    lookAt(homeBuildingSite().pos());
    open("build", make<FactoryBuild>(&homeBuildingSite()));
}

TEST_F(Overlaps, TheChatOpensBesideAPanel) {
    Colony::find(HOME)->openSelector();
    rest();
    tap("uiBtChatButton");
    const Paths chat = {"uiLeftBlockContent/uiChatContainer", "uiBtChatButton"};
    // At 4:3 there is no room for three.
    const std::span<const Shape> wide = std::span(SHAPES).subspan(1);
    // Three things share the width here: the panel, the chat and the right side.
    expectOpen("chat-colony", {TOP_AND_DOCK, RIGHT_SIDE, chat}, wide);
    tap("uiBtGuilds");
    expectOpen("chat-guilds", {TOP_AND_DOCK, RIGHT_SIDE, chat}, wide);
    Colony::find(HOME)->openSelector({{"preselection", FOOD}});
    // With a good opened, 16:10 is left out too, so 16:9 and 21:9 remain.
    const std::span<const Shape> widest = wide.subspan(1);
    expectOpen("chat-good", {TOP_AND_DOCK, RIGHT_SIDE, chat}, widest);
    // Touch says nothing about the era's display running into the list of goods, so their edges
    // are compared: the one must end before the other begins.
    inEach(widest, "chat-good-era",
           [] { EXPECT_LT(drawnBox(element("uiEra")).right(), drawnBox(element("uiListAllGoods")).x); });
    // With the panels closed, the chat alone has to fit in all four shapes, 4:3 included.
    VeskScreen::closeScreens();
    expectOpen("chat", {TOP_AND_DOCK, RIGHT_SIDE, chat});
}

TEST_F(Overlaps, ABuildingsPanelStandsBesideTheChat) {
    tap("uiBtChatButton");
    tap("uiBtOpenHabitat");
    rest();
    // The hotspot's id leads from the building's data to its drawn mini info, whose own button is
    // then tapped.
    const int hangar = HabitatManager::instance().ownView().getBuilding(BuildingType::STORAGE)->hotspotId();
    tap(HabitatRenderer::instance().getHotspot(hangar)->miniInfo()->find("uiBtInfo"));
    expectOpen("chat-building", {{"uiHabitatSelector"}}, std::span(SHAPES).subspan(2));
}

TEST_F(Overlaps, TheRouteEditorLeavesTheCountersAndTheFirstLoadsFree) {
    tap("uiBtListSchedule");
    rest();
    // Checked in the usual shape only, as this loop runs outside inEach.
    for (Factory* factory : {&homeFactory(SALTS), &homeFactory(FOOD)}) {
        EXPECT_TRUE(liesOpen(*factory->miniInfo()->find("uiBtScheduleGood1"))) << factory->name();
    }
    expectOpen("route-empty", {TOP_AND_DOCK, RIGHT_SIDE});

    // The longest that it gets: more stops than it shows, and licences lacking.
    for (const GoodType good : {SALTS, FOOD, SALTS}) {
        // Each round loads at a factory and unloads at home, so three rounds make six calls.
        ScheduleManager::instance().load(homeFactory(good).id(), good);
        ScheduleManager::instance().unload(HOME);
    }
    tap("uiBtScout");
    rest();
    tap("uiChkAll");
    expectOpen("scout", {TOP_AND_DOCK, RIGHT_SIDE, {"uiBtDeleteAll"}});
    // The scout's screen is reached from its list by climbing to the enclosing screen. It has to
    // go before the route is examined.
    element("uiScoutList").ancestor<XScreen>()->close();
    rest();
    tap("uiBtMulti");
    expectOpen("route", {TOP_AND_DOCK, RIGHT_SIDE, {"uiBtBuyMissingContainer", "uiBtDeleteAll"}});
}

TEST_F(Overlaps, AToastLeavesThePlusAccountsTimeFree) {
    ShortInfo::info("A message that is as long as one line of a toast can be, or very nearly so.");
    // At 4:3 there is only room below the counters.
    inEach(std::span(SHAPES).subspan(1), "toast", [&] {
        const Rectangle hidden =
            intersect(drawnBox(*ShortInfo::instance().find("uiContainer")), drawnBox(element("uiBtPlusAccountBlock")));
        // An overlap without area, as where two edges just touch, is allowed.
        EXPECT_LE(hidden.width * hidden.height, 0);
    });
}

TEST_F(Overlaps, TheSystemMenuShieldsWhatLiesUnderIt) {
    tap("uiBtToggleSysMenu");
    expectOpen("menu", {{"uiBtLogoutButton"}});
    const Rectangle upper = drawnBox(element("uiBtSupport"));
    const Rectangle lower = drawnBox(element("uiBtLogoutButton"));
    // Probes the gap between two buttons: 8 right of the upper one and 8 above the lower one. With
    // edges at x 200 and y 300, that is the point 208, 292. The touch must end in the menu's bar
    // and not fall through to what lies below.
    const XDisplayObject* between = XUIManager::findInBounds(XUIManager::instance(), upper.right() + 8, lower.y - 8);
    EXPECT_TRUE(pathOf(*between).find("uiSystemBar") != std::string::npos) << pathOf(*between);
}

TEST_F(Overlaps, TheGuidesDialogsLeaveFreeWhatTheyTeach) {
    // Tries both kinds of dialog against one taught element. The names are joined, as in
    // hint-ride.
    const auto besideEach = [&](const std::string& view, const std::string& taught) {
        const auto check = [&](const std::string& name, const Ref<XScreen>& dialog) {
            Root::addScreen(dialog);
            inEach(SHAPES, name + view, [&] {
                const Rectangle hidden = intersect(drawnBox(*dialog), drawnBox(element(taught)));
                EXPECT_LE(hidden.width * hidden.height, 0);
            });
            // Removed before the next dialog opens, so that each is measured by itself.
            dialog->dispose();
        };
        check("hint-", make<TutorialScreen>(GuidedGame::hint(Tutorial::BAD_CONDITION)));
        check("praise-", make<TutorialFinished>(Tutorial::MINI_SCHEDULE, false, Value()));
    };
    const auto explanation = make<TransporterTutorialMarker>(firstTransporter());
    lookAt(firstTransporter().pos());
    besideEach("ride", "uiTxtStep");
    // The explanation must not stay up while the lottery and the shop are measured.
    explanation->dispose();
    Root::addScreen(make<LostAndFound>());
    besideEach("lottery", "uiBtBuyLostContainer");
    Root::addScreen(make<IngameShop>());
    besideEach("shop", "package10000");
}

} // namespace
} // namespace quellan::test
