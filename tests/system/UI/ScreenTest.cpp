// Layout files, libraries and the life of a screen.

#include <gtest/gtest.h>

#include <array>
#include <stdexcept>
#include <string>
#include <utility>

#include "harness/LayoutCheck.h"
#include "harness/Printers.h"
#include "harness/UITest.h"
#include "harness/Warnings.h"
#include "system/UI/XButton.h"
#include "system/UI/XLibraryManager.h"
#include "system/UI/layout/AttribValue.h"
#include "system/load/LoadingManager.h"

namespace quellan::test {
namespace {

// Opens screens from small layout files written in the tests and follows them from loading to
// disposal. This helper and importOf() build the XML, addLayoutFile() registers it under a name,
// and a LayoutScreen or the Dialog below then loads it by that name. Dialog logs its stages, so a
// test can compare their order. Loading takes several frames: a test has to settle or wait before
// it looks at the result, unless it is about a screen that is still arriving.
std::string layout(const std::string& library, const std::string& screen = "") {
    return "<data><library>" + library + "</library>" + screen + "</data>";
}

std::string importOf(const std::string& file) {
    return "<imports><lib>" + file + "</lib></imports>";
}

// The steps are logged in the order in which the hooks run, so a screen that opened fully reads
// "set up, loaded, faded in". As a singleton, a newly opened Dialog takes the place of the one
// before.
class Dialog : public LayoutScreen {
public:
    Dialog() : LayoutScreen("Dialog.xml", /*singleton=*/true) {}

    std::string steps;

protected:
    void setUp() override {
        LayoutScreen::setUp();
        block();
        // The button disposes the screen it belongs to, from within its own click.
        onClick("uiBtVanish", &Dialog::dispose);
        steps += "set up, ";
    }
    void onLoadComplete() override {
        LayoutScreen::onLoadComplete();
        steps += "loaded, ";
    }
    void onInAnimationComplete() override { steps += "faded in"; }
};

class ScreenTest : public UITest {
protected:
    ScreenTest() {
        // The three states differ only in y, which lets a test read from the button how far a
        // change of state has come.
        addLayoutFile("Dialog.xml", layout(importOf("Library.xml"), R"(<screen template="tWindow" height="480">
            <text name="uiTxtMenu" text="A dialog"/>
            <element name="uiContent">
                <button name="uiBtVanish" template="tButtonAccent" text="Vanish" halign="right" valign="bottom">
                    <state name="start" y="300"/><state name="default" y="0"/><state name="away" y="-100"/>
                </button>
            </element></screen>)"));
    }
};

TEST(LayoutValues, AreTypedByTheirLook) {
    // Spaces around a number are dropped, and a bare "0x" is 0. Only the lower-case "true" is a
    // boolean. A percentage stays text, as does a list of three words, while four numbers with
    // commas become an array.
    const std::pair<const char*, Value> cases[] = {
        {"", ""},       {" 1.5e1 ", 15},        {"0xFF0000", 0xFF0000},
        {"0x", 0},      {"true", true},         {"True", "True"},
        {"50%", "50%"}, {"a, b, c", "a, b, c"}, {"10, 10, 12, 12", Value::array({10, 10, 12, 12})},
    };
    for (const auto& [text, value] : cases) {
        EXPECT_EQ(parseValue(text), value) << text;
    }
}

TEST_F(ScreenTest, TemplatesNestAndMergeAndTheTagHasTheLastWord) {
    // tB sets y again after tA, and tOwn is defined both here and in the file that imports this
    // one.
    addLayoutFile("Base.xml", layout(R"(<templates>
        <template name="tA" x="1" y="1" alpha="0.1"><image name="uiPart" x="5"/><state name="s" x="7" y="7"/></template>
        <template name="tB" y="2"/><template name="tC"/><template name="tOwn" width="1"/></templates>)"));
    // The missing space before alpha and the upper-case tag name are part of the test: both must
    // be read like the usual form.
    addLayoutFile("Top.xml", layout(importOf("Base.xml") + R"(<templates>
        <template name="tOwn" template="tA,tB,tC,tC" width="2"/></templates>)",
                                    R"(<screen><ELEMENT name="uiIt" template="tOwn"alpha="0.3"
        data='{"a":1,"b":2,"c":3,"d":4}'><text name="uiPart" y="6"/><state name="s" y="8"/></ELEMENT></screen>)"));
    XDisplayObject& it = *open<LayoutScreen>("Top.xml")->find("uiIt");

    // x 1 comes from tA, and y 2 from tB, which is named after tA. Alpha 0.3 is the tag's own and
    // beats the 0.1 of tA, and width 2 is from the importing file's tOwn, which wins over the
    // imported one.
    EXPECT_EQ((std::array{it.x(), it.y(), it.alpha(), it.width()}), (std::array{1.0, 2.0, 0.3, 2.0}));
    // The data has three commas, like the text of a four-part array, and must still be read as
    // JSON.
    EXPECT_EQ(it.data()["d"], Value(4));
    // The two parts named uiPart become one child. It stays the image of the template, with x 5
    // from there and y 6 from the tag, which makes the 11 below.
    ASSERT_EQ(it.numChildren(), 1);
    ASSERT_NE(it.findImage("uiPart"), nullptr);
    EXPECT_EQ(it.find("uiPart")->x() + it.find("uiPart")->y(), 11);
    it.setState("s");
    // The state is merged in the same way: x 7 from the template, y 8 from the tag.
    EXPECT_EQ((Point{it.x(), it.y()}), (Point{7, 8}));
    // Merging must leave the shared template as it was, or the next element to use it would get
    // this one's values.
    EXPECT_EQ(*XLibraryManager::instance().getTemplate("tA")->getAttrib(Attrib::X), Value(1));

    // Names in the list are not trimmed, so " tB" with its space is unknown. Only tA is applied,
    // which puts y back to 1.
    const ExpectWarning unknown("\" tB\"");
    it.applyTemplate("tA, tB");
    EXPECT_EQ(it.y(), 1);
}

TEST_F(ScreenTest, AFaultyLayoutIsReportedAndBlocksNothing) {
    addLayoutFile("Ping.xml", layout(importOf("Pong.xml")));
    addLayoutFile("Pong.xml", layout(importOf("Ping.xml")));
    // Each layout is paired with words that its warning must contain. Ping and Pong import each
    // other, which makes the cycle.
    const std::pair<std::string, const char*> cases[] = {
        {"<data><library>", "cannot be loaded"},
        {"<data><screen/></data>", "no <library>"},
        {layout("<templates><image/></templates>"), "no template"},
        {layout(importOf("Absent.xml")), "imports failed"},
        {layout(importOf("Ping.xml")), "cycle"},
        {layout(R"(<sheet atlas="absent.atlas"/>)"), "its atlas"},
        {layout("", "<screen><Gadget/></screen>"), "Element Gadget not found"},
        {layout("", R"(<screen data="{"/>)"), "not JSON"},
        {layout(R"(<templates><template name="t"><element template="t"/></template></templates>)",
                R"(<screen template="t"/>)"),
         "names itself"},
    };
    int number = 0;
    for (const auto& [xml, reason] : cases) {
        SCOPED_TRACE(reason);
        // Each case gets a file name of its own, so that no case meets a layout kept from an
        // earlier one.
        const std::string file = "Faulty" + std::to_string(++number) + ".xml";
        addLayoutFile(file, xml);
        // One fault can lead to further warnings. Those are let through, while the two below have
        // to appear.
        const AllowWarnings others;
        const ExpectWarning named("Layout ui/" + file);
        const ExpectWarning explained(reason);
        const Ref<LayoutScreen> screen = root().addChild(make<LayoutScreen>(file));
        // The screen blocks input like a dialog, and must still close although its layout never
        // came.
        screen->block();
        settle();
        EXPECT_FALSE(screen->screenLoaded());
        EXPECT_EQ(screen->numChildren(), 0);
        screen->close();
        waitFor([&] { return !screen->valid(); });
    }
}

TEST_F(ScreenTest, ScreensThatWantTheSameLibraryAtOnceShareIt) {
    addLayoutFile("Shared.xml", layout(R"(<templates><template name="tShared" x="5"/></templates>)"));
    // The library is also imported twice by the same file, so a double entry has to do no harm.
    addLayoutFile("User.xml",
                  layout(importOf("Shared.xml") + importOf("Shared.xml"), R"(<screen template="tShared"/>)"));
    const Ref<LayoutScreen> impatient = root().addChild(make<LayoutScreen>("User.xml"));
    const Ref<LayoutScreen> patient = root().addChild(make<LayoutScreen>("User.xml"));
    // Waits until the first screen has begun its imports, so that its disposal falls in the middle
    // of loading. The second one must get the library all the same.
    waitFor([&] { return !impatient->getImports().empty(); });
    impatient->dispose();
    settle();
    EXPECT_EQ(patient->x(), 5);
}

TEST_F(ScreenTest, ACachedScreenOpensAsTheFirstDidAndReplacesIt) {
    const auto first = open<Dialog>();
    EXPECT_TRUE(layoutIsSound(*this));
    savePng("dialog");
    const auto second = open<Dialog>();
    // The first dialog is disposed by now, but the reference keeps the object, so its steps can
    // still be read.
    EXPECT_EQ(first->steps, "set up, loaded, faded in");
    EXPECT_EQ(second->steps, first->steps);
    EXPECT_FALSE(first->valid());
    EXPECT_EQ(XScreen::openScreen<Dialog>(), second);
    // The question is about the exact class: an open Dialog does not count as an open
    // LayoutScreen.
    EXPECT_FALSE(XScreen::isScreenOpen<LayoutScreen>());
}

TEST_F(ScreenTest, ADialogKeepsTapsFromWhatLiesBelowBeforeItsPicturesAreThere) {
    addLayoutFile("Late.xml", layout(importOf("Library.xml"), R"(<screen template="tWindow" height="480">
        <image image="late.png" width="9" height="9"/></screen>)"));
    XDisplayObject& below = show(R"(<element width="100" height="100"/>)");
    // The first round reads the layout from its file and the second finds it in the cache, where
    // the screen could be built sooner.
    for (const char* name : {"from its file", "from the cache"}) {
        SCOPED_TRACE(name);
        // The picture is held in the loading state, so the dialog cannot finish arriving, however
        // many frames pass.
        LoadingManager::instance().setDataState("late.png", DataState::Loading);
        const auto dialog = root().addChild(make<LayoutScreen>("Late.xml"));
        dialog->block();
        frames(5);
        EXPECT_TRUE(dialog->arriving());
        EXPECT_FALSE(reachablePoint(below, root()));
        dialog->dispose();
    }
}

TEST_F(ScreenTest, ADialogKeepsTapsFromWhatLiesBelowBeforeItsLayoutIsThere) {
    XDisplayObject& below = show(R"(<element width="100" height="100"/>)");
    // This time the layout itself never arrives, so the dialog has to keep taps away before it has
    // any content.
    LoadingManager::instance().setDataState("ui/Later.xml", DataState::Loading);
    const auto dialog = root().addChild(make<LayoutScreen>("Later.xml"));
    dialog->block();
    frames(5);
    EXPECT_TRUE(dialog->arriving());
    tapAt({50, 50});
    EXPECT_NE(root().mouseOverObject(), &below);
    dialog->dispose();
    frame();
    // The same tap now reaches the box, which shows that the dialog alone had kept it away.
    tapAt({50, 50});
    EXPECT_EQ(root().mouseOverObject(), &below);
}

TEST_F(ScreenTest, ADialogThatFailsWhileItIsFilledCanBeClosed) {
    struct Unlucky : Dialog {
        // Only this step fails. setUp() has already run and blocked the input, so a dialog that
        // could not be closed would lock the player out.
        void onLoadComplete() override { throw std::runtime_error("no fleet"); }
    };
    XDisplayObject& below = show(R"(<element width="100" height="100"/>)");
    const ExpectWarning reported("no fleet");
    const auto dialog = root().addChild(make<Unlucky>());
    settle();
    tap("uiBtClose");
    EXPECT_TRUE(dialog->isClosed());
    run(320);
    EXPECT_TRUE(reachablePoint(below, root()));
}

TEST_F(ScreenTest, MovesBetweenItsStates) {
    const auto dialog = open<Dialog>();
    const XDisplayObject& button = element("uiBtVanish");
    EXPECT_EQ(button.y(), 0);
    dialog->translateScreenState("away");
    frame(150);
    // 150 ms bring the button halfway from 0 to -100.
    EXPECT_EQ(button.y(), -50);
    // The forced state comes while the move to -100 is still under way. The 400 ms after it would
    // be enough for that move to go on, so 300 also proves that it was dropped.
    dialog->forceScreenState("start");
    run(400);
    EXPECT_EQ(button.y(), 300);
}

TEST_F(ScreenTest, ClosesOnceFadesOutAndIsDisposed) {
    XDisplayObject& below = show(R"(<element width="100" height="100"/>)");
    const auto dialog = open<Dialog>();
    EXPECT_FALSE(reachablePoint(below, root()));
    std::string heard;
    dialog->addXEventListener(XScreen::SCREEN_CLOSED, Listener::unowned([&] { heard += "closed, "; }));
    XScreen::staticDispatcher().addXEventListener(XScreen::SCREEN_DISPOSED, Listener::unowned([&](XEvent& event) {
                                                      heard += event.subject == dialog ? "gone" : "?";
                                                  }));

    tap("uiBtClose");
    EXPECT_TRUE(dialog->isClosed());
    // A second close() must not send the event again, so "closed" appears only once in heard.
    dialog->close();
    // What lies below can be tapped as soon as the dialog closes, while the dialog still fades and
    // counts as open. Both the disposal and its event come after the fade.
    EXPECT_TRUE(reachablePoint(below, root()));
    EXPECT_TRUE(XScreen::isScreenOpen<Dialog>());
    run(320);
    EXPECT_EQ(heard, "closed, gone");
    EXPECT_FALSE(XScreen::isScreenOpen<Dialog>());
}

TEST_F(ScreenTest, AButtonMayDisposeItsOwnScreenEvenOnATinyStage) {
    const auto dialog = open<Dialog>();
    // A stage of a single pixel must leave the screen usable once the stage has grown again.
    resize(1, 1);
    resize(640, 480);
    dialog->superSizeScreen();
    // At 640 x 480 the canvas is 2048 wide, and a width of 1280 fills it at a scale of 1.6.
    EXPECT_EQ(dialog->scale(), 2048.0 / 1280);
    frame();
    tap("uiBtVanish");
    EXPECT_FALSE(dialog->valid());
    // The screen went away during its own button's click; another tap shows that input is still
    // handled afterwards.
    tapAt({5, 5});
}

TEST_F(ScreenTest, TheLayoutCheckFindsEachKindOfFault) {
    const AllowWarnings missingKey("SID_NO_SUCH");
    // Four parts are faulty: uiLong does not fit its box, uiRaw shows a key without a translation,
    // uiOff sticks out at the left, and uiCovered lies under the later element that spans y 250 to
    // 450. The hidden text is far too wide, but nobody sees it, so it is not reported.
    XDisplayObject& panel = show(R"(<element width="1000" height="1000">
        <text name="uiFits" template="tText" text="Fine"/>
        <text name="uiLong" template="tText" width="120" text="Far too many words for this"/>
        <text name="uiHidden" template="tText" width="9" text="Unseen words" visible="false"/>
        <text name="uiRaw" template="tText" text="SID_NO_SUCH"/>
        <button name="uiOff" width="90" height="90" x="-20" y="100"/>
        <button name="uiCovered" width="90" height="90" y="300"/><element width="200" height="200" y="250"/>
        <button name="uiFree" width="90" height="90" y="600"/></element>)");
    std::string named;
    for (const std::string& problem : layoutProblems(panel)) {
        // A problem begins with the name of its element, so the part up to and including the first
        // space is kept.
        named += problem.substr(0, problem.find(' ') + 1);
    }
    EXPECT_EQ(named, "uiLong uiRaw uiOff uiCovered ");
    // The harness refuses to tap what a player could not reach, and so a test cannot pass by way
    // of a covered or hidden element.
    EXPECT_THROW(tap("uiCovered"), std::runtime_error);
    EXPECT_THROW(tap("uiHidden"), std::runtime_error);
}

} // namespace
} // namespace quellan::test
