// Buttons, check buttons, sliders and the tooltip, worked through the real input path.

#include <gtest/gtest.h>

#include <cstddef>
#include <cstdint>
#include <string>
#include <vector>

#include "harness/FakeServer.h"
#include "harness/UITest.h"
#include "system/UI/XCheckButton.h"
#include "system/UI/XSlider.h"
#include "system/UI/XText.h"
#include "system/UI/tooltip/XTooltip.h"
#include "system/utils/Utils.h"

namespace quellan::test {
namespace {

using Log = std::vector<std::string>;

class Panel : public XControlListener {
public:
    using XControlListener::XControlListener;

    void onButtonClick(XButton& button) override {
        heard.push_back(button.name());
        times.push_back(Utils::timer());
        if (button.name() == "uiBtDispose") {
            dispose();
        }
    }
    void onCheckChange(XCheckButton& check) override { heard.push_back(check.value() ? "on" : "off"); }
    void onSliderChange(XSlider& slider) override { values.push_back(slider.getValue()); }

    Log heard;
    std::vector<std::int64_t> times;
    std::vector<double> values;
};

class ControlsTest : public UITest {
protected:
    /// Two canvas units to a pixel.
    ControlsTest() : UITest(1024, 768) {}

    Ref<Panel> showPanel(const std::string& children) {
        Ref<Panel> panel = make<Panel>(nullptr, inlineLayout("<element template='tGroup'>" + children + "</element>"));
        root().addChild(panel);
        frame();
        return panel;
    }

    void pressAt(Point point) {
        moveTo(point);
        press();
    }
};

TEST_F(ControlsTest, AButtonActsOnlyWhenThePointerStaysNearAndOnIt) {
    const Ref<Panel> panel =
        showPanel("<button name='uiBt' template='tButtonPlain' x='100' y='100' text='SID_CANCEL'/>");
    XButton& button = element<XButton>("uiBt");
    EXPECT_EQ(text("uiBt"), "Cancel");

    const struct {
        const char* what;
        std::vector<Point> path;
        bool acts;
    } CASES[] = {
        {"23 pixels of slide", {{246, 140}}, true},
        {"24 pixels of slide", {{248, 140}}, false},
        {"left and came back", {{200, 90}, {200, 140}}, false},
        {"let go outside", {{200, 90}}, false},
    };
    for (const auto& [what, path, acts] : CASES) {
        panel->heard.clear();
        run(1000);
        pressAt({200, 140});
        EXPECT_EQ(button.state(), "pressed") << what;
        for (const Point point : path) {
            moveTo(point);
        }
        release();
        EXPECT_EQ(panel->heard.size(), acts ? 1 : 0) << what;
        EXPECT_EQ(button.state(), "normal") << what;
    }
}

TEST_F(ControlsTest, AButtonThatIsLeftThroughAClickableChildDoesNotStayPressed) {
    showPanel("<button name='uiBt' width='200' height='100'><image template='tBox'/></button>");
    pressAt({100, 50});
    moveTo({600, 600});
    release();
    frame();
    EXPECT_EQ(element("uiBt").state(), "normal");
}

TEST_F(ControlsTest, AHeldButtonRepeatsEverFasterUntilItIsLetGoAnywhere) {
    const Ref<Panel> panel = showPanel("<button name='uiBt' template='tButtonPlain' multi='true'/>");
    moveTo({100, 40});
    const std::int64_t pressed = Utils::timer();
    press();
    while (panel->times.size() < 22) {
        frame(1);
    }
    const auto& times = panel->times;
    EXPECT_EQ(times[0] - pressed, 501);
    EXPECT_EQ(times[9] - times[8], 101);
    EXPECT_EQ(times[10] - times[9], 51);
    EXPECT_EQ(times[21] - times[20], 26);

    moveTo({900, 900});
    release();
    const std::size_t count = times.size();
    run(1000);
    EXPECT_EQ(times.size(), count);
}

TEST_F(ControlsTest, ATapDuringALongFrameCountsOnce) {
    const Ref<Panel> panel = showPanel("<button name='uiBt' template='tButtonPlain' multi='true'/>");
    clock.advance(800);
    pressAt({100, 40});
    release();
    EXPECT_EQ(panel->heard, Log{"uiBt"});
}

TEST_F(ControlsTest, AButtonDisabledDuringThePressNeitherRepeatsNorActs) {
    const Ref<Panel> panel = showPanel("<button name='uiBt' template='tButtonPlain' multi='true'/>");
    pressAt({100, 40});
    element("uiBt").setEnabled(false);
    run(1000);
    element("uiBt").setEnabled(true);
    release();
    EXPECT_EQ(panel->heard, Log{});
}

TEST_F(ControlsTest, AScreenThatRefreshesItselfDuringAPressDoesNotCancelIt) {
    const auto panel = showPanel("<button name='uiBt' width='100' height='100'/>");
    pressAt({50, 50});
    panel->setEnabled("uiBt", true);
    release();
    EXPECT_EQ(panel->heard, Log{"uiBt"});
}

TEST_F(ControlsTest, AButtonKeepsTheStateThatItsActionGivesIt) {
    const Ref<Panel> panel = showPanel("<button name='uiBt' template='tButtonPlain'/>");
    XButton& button = element<XButton>("uiBt");
    panel->registerXEventListener(button, XButton::PRESSED_EVENT, [&] { button.setState("pressed"); });
    tap(button);
    EXPECT_EQ(button.state(), "pressed");
}

TEST_F(ControlsTest, AButtonIsDisabledUntilItsRequestSucceedsOrFails) {
    FakeServer server;
    server.fail("sell", Errors::WRONG_PARAMS);
    const Ref<Panel> panel = showPanel("<button name='uiBt' template='tButtonPlain'/>");
    XButton& button = element<XButton>("uiBt");
    for (const char* path : {"buy", "sell"}) {
        server.hold(path);
        panel->call(path, {}, {}, {}, {}, &button);
        tapAt({100, 40});
        EXPECT_EQ(panel->heard, Log{}) << path;
        server.release(path);
        server.settle();
        run(500);
        EXPECT_TRUE(button.enabled()) << path;
    }
}

TEST_F(ControlsTest, AButtonIsLockedUntilAllItsRequestsEndAndKeepsImpatientTapsMeanwhile) {
    FakeServer server;
    const Ref<Panel> panel = showPanel(
        "<button name='uiBtBelow' template='tButtonPlain'/>"
        "<button name='uiBt' template='tButtonPlain'/>");
    XButton& button = element<XButton>("uiBt");
    const Ref<Panel> seller = make<Panel>(nullptr);
    panel->call("repair", {}, {}, {}, {}, &button);
    server.hold("sell");
    seller->call("sell", {}, {}, {}, {}, &button);
    server.settle();
    panel->setEnabled("uiBt", true); // As a refresh does.
    tapAt({100, 40});
    EXPECT_EQ(panel->heard, Log{});

    seller->dispose(); // Its request ends without a word.
    frame();
    tapAt({100, 40});
    EXPECT_EQ(panel->heard, Log{"uiBt"});

    panel->call("repair", {}, {}, {}, {}, &button);
    panel->setEnabled("uiBt", false);
    server.settle();
    frame();
    EXPECT_FALSE(button.enabled());
}

TEST_F(ControlsTest, AButtonMayDisposeItsPanel) {
    const Ref<Panel> panel = showPanel("<button name='uiBtDispose' template='tButtonPlain'/>");
    tap("uiBtDispose");
    moveTo({110, 40});
    EXPECT_EQ(root().cursor(), "standard");
    tapAt({100, 40});
    EXPECT_EQ(panel->heard, Log{"uiBtDispose"});
}

TEST_F(ControlsTest, ACheckButtonTellsOfTapsButNotOfValuesSetByCode) {
    const Ref<Panel> panel = showPanel("<check name='uiChk' template='tCheck'/>");
    XCheckButton& check = element<XCheckButton>("uiChk");
    for (const char* type : {"XCheckButton:set", "XCheckButton:unset", "XCheckButton:change", "xButtonPressedEvent"}) {
        panel->registerXEventListener(check, type, [&panel, type] { panel->heard.push_back(type); });
    }

    tap(check);
    hover(check);
    moveTo({900, 900});
    EXPECT_TRUE(shown("uiImgCheck"));
    tap(check);
    EXPECT_FALSE(shown("uiImgCheck"));
    check.setValue(true);
    EXPECT_TRUE(shown("uiImgCheck"));
    EXPECT_EQ(panel->heard, (Log{"XCheckButton:set", "XCheckButton:change", "on", "XCheckButton:unset",
                                 "XCheckButton:change", "off"}));
}

TEST_F(ControlsTest, ASliderFollowsThePointerToItsLastMoveAlsoOffTheRail) {
    const Ref<Panel> panel = showPanel("<slider name='uiSlider' template='tSlider' x='200' y='100' width='400'/>");
    pressAt({300, 140});
    moveTo({400, 700});
    moveTo({1500, 700});
    moveTo({500, 20});
    release();
    moveTo({220, 140});
    EXPECT_EQ(panel->values, (std::vector<double>{25, 50, 100, 75}));
    EXPECT_EQ(element("uiMarker").bounds().centre().x, 500);
    EXPECT_EQ(root().exclusiveElement(), nullptr);
}

TEST_F(ControlsTest, ASlidersKnobCanBeGrippedByEitherHalfAtEitherEnd) {
    const Ref<Panel> panel = showPanel("<slider name='uiSlider' template='tSlider' x='200' y='100' width='400'/>");
    for (const double end : {0.0, 400.0}) {
        for (const double half : {-20.0, 20.0}) {
            element<XSlider>("uiSlider").setValue(end / 4, false);
            frame();
            dragBetween({200 + end + half, 140}, {300, 140});
            EXPECT_EQ(element<XSlider>("uiSlider").getValue(), 25) << end << ", " << half;
        }
    }
}

TEST_F(ControlsTest, ASliderCopesWithAnEmptyRangeAResizeAndItsOwnEnd) {
    const Ref<Panel> panel = showPanel("<slider name='uiSlider' template='tSlider' width='400'/>");
    XSlider& slider = element<XSlider>("uiSlider");
    slider.setup(9, 5, 5, false);
    EXPECT_EQ(slider.getValue(), 5);
    EXPECT_EQ(slider.marker()->bounds().centre().x, 0);

    slider.setup(15, 10, 20, false);
    slider.setWidth(800);
    frame();
    EXPECT_EQ(slider.marker()->bounds().centre().x, 400);
    EXPECT_TRUE(panel->values.empty());

    pressAt({100, 40});
    slider.dispose();
    EXPECT_EQ(root().exclusiveElement(), nullptr);
    release();
}

TEST_F(ControlsTest, TheTooltipKeepsClearOfPointerAndEdgesAndGoesWithItsTarget) {
    showPanel("<element name='uiTarget' template='tElement'/>");
    XTooltip& tooltip = XTooltip::instance();
    moveTo({400, 400});
    tooltip.show(element("uiTarget"), "First line\nand a longer second line");
    frame();
    EXPECT_EQ((Point{tooltip.x(), tooltip.y()}), (Point{450, 450}));
    EXPECT_TRUE(element<XText>("uiTxtMessage").fitsBox());
    savePng("widgets-tooltip");

    moveTo({700, 1400});
    frame();
    EXPECT_DOUBLE_EQ(tooltip.x() + tooltip.width(), 650);
    EXPECT_DOUBLE_EQ(tooltip.y() + tooltip.height(), 1350);

    element("uiTarget").dispose();
    frame();
    EXPECT_EQ(tooltip.parent(), nullptr);
}

TEST_F(ControlsTest, ATooltipOpensWhereTheMouseRests) {
    showPanel(R"(<element name="uiCard" width="600" height="200" tooltip="SID_SPEED">
                     <element name="uiPart" width="200" height="200"/>
                     <button name="uiBtOwn" x="400" width="200" height="200" tooltip="SID_CLOSE"/>
                 </element>)");
    const auto tooltipAfter = [&](std::uint32_t milliseconds) {
        run(milliseconds);
        return shown("uiTxtMessage") ? text("uiTxtMessage") : "";
    };
    moveTo({280, 100});
    EXPECT_EQ(tooltipAfter(400), "");
    moveTo({300, 100});
    EXPECT_EQ(tooltipAfter(400), "") << "The mouse has not rested yet";
    EXPECT_EQ(tooltipAfter(200), "Speed");
    hover("uiPart");
    EXPECT_EQ(tooltipAfter(600), "Speed");
    hover("uiBtOwn");
    EXPECT_EQ(tooltipAfter(0), "");
    EXPECT_EQ(tooltipAfter(600), "Close");

    press();
    EXPECT_EQ(tooltipAfter(0), "");
    moveTo({510, 110});
    EXPECT_EQ(tooltipAfter(600), "") << "Neither a held button nor a finger asks for one";
    release();
    EXPECT_EQ(tooltipAfter(600), "");

    hover("uiPart");
    EXPECT_EQ(tooltipAfter(600), "Speed");
    element("uiCard").setVisible(false);
    EXPECT_EQ(tooltipAfter(50), "");
}

} // namespace
} // namespace quellan::test
