// The screen base with its help, and the screens that stand on the world.

#include <gtest/gtest.h>

#include <cmath>
#include <memory>
#include <numbers>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "game/world/entities/Colony.h"
#include "game/world/entities/EntityManager.h"
#include "harness/EventCounter.h"
#include "harness/screens/ScreenTest.h"
#include "screens/Help.h"
#include "screens/map/BaseSelector.h"
#include "screens/map/UIMapContainer.h"
#include "system/UI/XUIManager.h"
#include "system/config/Deployment.h"
#include "system/math/PerspectiveCamera.h"
#include "system/network/ServerManager.h"

namespace quellan::test {
namespace {

/// A screen of any kind, on the layout "Sample.xml".
template <class Base>
class Sample : public Base {
public:
    using Base::Base;
    using Base::mHelpParams;
    using Base::mResetView;

    // The last part of this name leads to the help text: the help test stores its text under
    // SID_HELP_SAMPLE. Whoever renames one has to rename the other.
    std::string_view className() const override { return "screens.test::Sample"; }

protected:
    // The layout is loaded by a fixed name, so a test has to call useLayout() before it opens a
    // Sample. The base sets itself up first.
    void setUp() override {
        Base::setUp();
        this->load("Sample.xml");
    }
};

class Selector : public Sample<BaseSelector> {
public:
    using Sample::Sample;

    void onDataUpdate() override { ++updates; }

    int updates = 0;
};

class VeskScreenTest : public ScreenTest {
protected:
    // The attributes go into the tag as they are, so they must be well-formed XML; the tests quote
    // them with single quotes.
    static void useLayout(const std::string& attribs) {
        addLayoutFile("Sample.xml", "<data><library/><screen " + attribs + "/></data>");
    }

    // The local Ref ends with this method, so the returned reference counts on the EntityManager
    // to keep the colony. It is good only until the colony is disposed of.
    static Colony& addColony(int id) {
        const Ref<Colony> colony = make<Colony>();
        colony->setId(id);
        colony->setPos(0, 0, 20);
        EntityManager::instance().addEntity(colony, false);
        return *colony;
    }
};

TEST_F(VeskScreenTest, ANewScreenClosesTheCloseableOnesNewestFirst) {
    useLayout("template='tWindow'");
    std::string closed;
    const auto openNamed = [&](char name, ScreenTraits traits) {
        const auto screen = open<Sample<VeskScreen>>(traits);
        // The listener runs long after openNamed() has returned, so it takes the name by value;
        // the string it writes to lives as long as the test.
        screen->registerXEventListener(screen, XScreen::SCREEN_CLOSED, [&closed, name] { closed += name; });
    };
    openNamed('a', {.singleton = false});
    openNamed('b', VeskScreen::INDEPENDENT);
    openNamed('c', {.singleton = false, .closeScreens = false});
    EXPECT_EQ(closed, "");
    openNamed('d', {.singleton = false});
    // Opening 'd' closes 'c' and then 'a', the newest first, while 'b' stays because it is
    // independent. The trait closeScreens = false kept 'c' from closing 'a' when it opened, but
    // does not protect 'c' itself.
    EXPECT_EQ(closed, "ca");
}

TEST_F(VeskScreenTest, ARequestThatFailsUnheededShowsAToast) {
    useLayout("template='tWindow'");
    const auto screen = open<Sample<VeskScreen>>();
    // Three kinds of message: code 2 gets the bare number, 11 the number with a request to try
    // again, and 3 a text of its own.
    for (const auto& [code, message] :
         {std::pair{2, "Error: 2."}, {11, "Error: 11. Please try again later."}, {3, "is taken"}}) {
        server.fail("anything", Errors{code});
        screen->call("anything");
        server.settle();
        EXPECT_TRUE(contains(toast(), message)) << toast();
    }
    server.makeUnreachable("scores/list");
    // The counter has to be listening before the call is made, or the one IO_ERROR would go
    // unnoticed.
    const EventCounter offline(ServerManager::instance(), ServerManager::IO_ERROR);
    screen->call("scores/list");
    server.settle();
    EXPECT_TRUE(contains(toast(), "cannot be reached")) << "though it is asked again";
    EXPECT_EQ(offline.count(), 1) << "the sign of the connection tells it as well";
}

TEST_F(VeskScreenTest, HelpFollowsTheClassNameAndLeadsThreeLevelsDeep) {
    useLayout("template='tWindow'");
    std::string longText = "Costs _VALUE00.";
    // Fourteen more lines make the text higher than its box, so that the check of the layout below
    // covers the long case as well.
    for (int line = 0; line < 14; ++line) {
        longText += "\nA help text may be a good deal longer than its box.";
    }
    deployment().links.set("SID_HELP_SAMPLE", longText); // The one way to give a text of one's own.
    // The first parameter replaces _VALUE00 and is grouped on the way: 1200 is shown as "1,200".
    open<Sample<VeskScreen>>()->mHelpParams = {1200};

    tap("uiBtHelp");
    settle();
    EXPECT_TRUE(text("uiMessage").starts_with("Costs 1,200."));
    EXPECT_TRUE(layoutIsSound(*this, XScreen::openScreen<Help>()));
    savePng("help-over-screen");
    tap(XScreen::openScreen<Help>()->find("uiBtHelp"));
    settle();
    tap(XScreen::openScreen<Help2>()->find("uiBtHelp"));
    settle();
    // Each help opens the next by its own button, from Help to Help2 to Help3. The third still has
    // the button in its layout, but hidden, so the chain ends there.
    EXPECT_FALSE(XScreen::openScreen<Help3>()->find("uiBtHelp")->visible());
}

TEST_F(VeskScreenTest, AFullScreenTurnsTheCameraOfItsViewAndTurnsItBack) {
    useLayout("template='tWindow,tFullscreen'");
    modes.showHabitat(1);
    Base3D& target = *modes.cameraTarget(GameView::HABITAT);
    open<Sample<VeskScreen>>();
    run(4700);
    // The forward vector has length 1 and starts along the z axis, so its x is the sine of the
    // turn: about 0.174 for 10 degrees.
    EXPECT_NEAR(std::asin(target.fw.x) * 180 / std::numbers::pi, 10, 0.3);
    EXPECT_TRUE(shown("uiSystemBar"));

    const auto next = open<Sample<VeskScreen>>();
    run(4700);
    // The target is moved while the view is turned. Closing the screen must restore only the
    // direction: a position restored along with it would undo this step, and x would not be 5
    // below.
    target.pos.x += 5;
    next->close();
    settle();
    EXPECT_EQ(target.fw, V3D::Z_AXIS);
    EXPECT_EQ(target.pos.x, 5);
    // Only the view that the screen was opened on is turned; the map's camera target keeps its
    // direction.
    EXPECT_EQ(modes.cameraTarget(GameView::MAP)->fw, V3D::Z_AXIS);

    const auto last = open<Sample<VeskScreen>>();
    // Without the reset the view stays turned after the screen has closed.
    last->mResetView = false;
    run(4700);
    last->close();
    EXPECT_NE(target.fw, V3D::Z_AXIS);
}

TEST_F(VeskScreenTest, AMarkerStaysCentredOnItsMovingTargetAndShrinksWithDistance) {
    useLayout("width='200' height='100'");
    const auto marker = open<Sample<Marker>>();
    EXPECT_FALSE(marker->visible());

    const auto camera = std::make_shared<PerspectiveCamera>();
    camera->setFar(1e6);
    const auto target = std::make_shared<V3D>();
    marker->setCamera(camera);
    marker->setTarget(target);
    // The marker sits 2 above its target. The loop takes the same 2 off the target's y, so that
    // the marker itself comes to lie on the camera's ray.
    marker->setOffsetY(2);
    marker->setPerspectiveScale(20);
    marker->setPerspectiveMaxScale(1);
    // The scale is 20 divided by the depth, within limits: 20 / 40 is 0.5, 20 / 10 would be 2 but
    // is capped at the maximum of 1, and 20 / 400 would be 0.05 but is held at 0.1.
    for (const auto& [depth, scale] : {std::pair{40, 0.5}, {10, 1.0}, {400, 0.1}}) {
        *target = camera->getRay(0.5, -0.5) * depth - V3D{0, 2, 0};
        frame();
        // The layout is 200 by 100, so this point is the middle of the marker.
        const Point centre = marker->boxToCanvas({100, 50});
        // The ray's coordinates run from -1 to 1 across the canvas: 0.5 becomes (0.5 + 1) / 2 =
        // 0.75 of the width, and -0.5 becomes 0.25 of the height.
        EXPECT_NEAR(centre.x / root().bounds().width, 0.75, 0.005);
        EXPECT_NEAR(centre.y / root().bounds().height, 0.25, 0.005);
        EXPECT_NEAR(marker->scale(), scale, 0.005);
    }
}

TEST_F(VeskScreenTest, APanelThatDriftsMovesByWholePixels) {
    useLayout("width='200' height='100'");
    const auto marker = open<Sample<Marker>>();
    const auto camera = std::make_shared<PerspectiveCamera>();
    const auto target = std::make_shared<V3D>();
    marker->setCamera(camera);
    marker->setTarget(target);
    const auto pixelAt = [&](double across) {
        *target = camera->getRay(across, 0) * 20;
        frame();
        // Canvas units times the scale of the UI give pixels of the window, and whole numbers are
        // expected only of those.
        return marker->boxToCanvas({}).x * XUIManager::instance().scale();
    };
    pixelAt(0);
    settle(); // It fades in only now that it is seen.
    const double start = pixelAt(0);
    for (const double across : {0.0003, 0.0007, 0.0012, 0.0051}) {
        // The remainder is the signed distance to the nearest whole number, so a move of 2.9999999
        // pixels counts as -0.0000001 and not as nearly 1.
        EXPECT_NEAR(std::remainder(pixelAt(across) - start, 1), 0, 1e-6) << across;
    }
    // A marker that never moved would pass the loop above, so a larger step has to show a real
    // move.
    EXPECT_GT(std::abs(pixelAt(0.01) - start), 1);
}

TEST_F(VeskScreenTest, OneSelectorIsOpenAndItFollowsOnlyItsPresentEntity) {
    useLayout("width='200' height='100'");
    Colony& first = addColony(1);
    Colony& second = addColony(2);
    const auto former = present(BaseSelector::openSelector<Selector>(1));
    const auto selector = present(BaseSelector::openSelector<Selector>(1));
    EXPECT_TRUE(former->isClosed());
    EXPECT_EQ(BaseSelector::currentSelector(), selector.get());
    // Opening the second selector does not switch the view again: one entry for two selectors.
    EXPECT_EQ(modes.switches, std::vector<std::string>{"map"});

    selector->setID(2);
    first.tell();
    first.dispose();
    second.tell();
    // One update is the second colony's report; the other two come from opening and from the
    // change of ID. Neither the report nor the end of the first colony counts once the selector
    // has turned to the second.
    EXPECT_EQ(selector->updates, 3);
    EXPECT_FALSE(selector->isClosed());

    second.dispose();
    settle();
    EXPECT_EQ(BaseSelector::currentSelector(), nullptr);
}

TEST_F(VeskScreenTest, ASelectorForAnUnknownEntityGoesAway) {
    useLayout("width='200' height='100'");
    // No entity has the ID 99, so the selector has nothing to show. It is awaited by its validity,
    // as it goes by itself and without ever having had an update.
    const Ref<Selector> selector = Root::addScreen(BaseSelector::openSelector<Selector>(99));
    waitFor([&] { return !selector->valid(); });
    EXPECT_EQ(selector->updates, 0);
}

TEST_F(VeskScreenTest, TheMapLayerShowsOnlyWhileAllItsTagsHold) {
    UIMapContainer& layer = UIMapContainer::instance();
    layer.enableTag("zoom", false);
    layer.enableTag("miniSchedule");
    EXPECT_FALSE(layer.visible());
    layer.enableTag("zoom");
    // The layer is a screen too, but closing the screens must leave it open.
    VeskScreen::closeScreens();
    EXPECT_TRUE(layer.visible() && !layer.isClosed());
}

} // namespace
} // namespace quellan::test
