// Boxes, the tree, states and animations of plain nodes.

#include <gtest/gtest.h>

#include <cstdint>
#include <stdexcept>
#include <string>
#include <utility>

#include "harness/Printers.h"
#include "harness/UITest.h"
#include "system/UI/animation/XBlubbAnimation.h"
#include "system/UI/animation/XFadeOutAnimation.h"
#include "system/UI/animation/XHighlightAnimation.h"

namespace quellan::test {
namespace {

// Builds nodes from inline tags, mostly without a window, and checks how their boxes, tree, states
// and animations react to changes. Boxes are computed from the attributes and the parent's box, so
// tests that change a parent call update before they read a child. The animation tests use the
// window fixture instead, since they need its clock and frames to move time forward.
Ref<XDisplayObject> build(const std::string& tag) {
    return make<XDisplayObject>(nullptr, inlineLayout(tag));
}

// Joins the names in child order, so a single comparison covers both order and membership.
std::string childNames(const XDisplayObject& node) {
    std::string names;
    for (const XDisplayObject* child : node.children()) {
        names += child->name();
    }
    return names;
}

// The last two cases cover a screen 2730 wide and 1536 high: a ratio of 1 takes the width for both
// sides, and a ratio of 2 takes the height and doubles it to 3072.
TEST(NodeBounds, FollowFromTheAttributesAndTheParentsBox) {
    // The parent starts at (10, 20) and measures 400 x 200. Margins add up: half the width is 200,
    // minus 5 + 10 on the left and 5 on the right leaves 180, starting at 10 + 15 = 25. Centring
    // gives 10 + (400 - 100) / 2 = 160. With pivotX at 0 the box moves right by half its width, to
    // 60. Alignment words for the wrong axis are ignored. A ratio of 2 raises 600 x 100 to 600 x
    // 300, or derives the width from the height when no width is given.
    const std::pair<std::string, Rectangle> cases[] = {
        {R"(width="100" height="50" x="3" y="4")", {13, 24, 100, 50}},
        {R"(width="50%" height="100%" margin="5" marginLeft="10")", {25, 25, 180, 190}},
        {R"(width="100" height="50" halign="center" valign="center")", {160, 95, 100, 50}},
        {R"(width="100" height="50" halign="right" valign="bottom" x="-8")", {302, 170, 100, 50}},
        {R"(width="100" height="50" halign="left" pivotX="0")", {60, 20, 100, 50}},
        {R"(width="100" height="50" halign="bottom" valign="right")", {10, 20, 100, 50}},
        {R"(width="600" height="100" aspectRatio="2")", {10, 20, 600, 300}},
        {R"(height="25%" aspectRatio="2")", {10, 20, 100, 50}},
        {R"(fillscreen="true" aspectRatio="1")", {10, 20, 2730, 2730}},
        {R"(fillscreen="true" aspectRatio="2")", {10, 20, 3072, 1536}},
    };
    for (const auto& [attributes, box] : cases) {
        const auto parent =
            build(R"(<element x="10" y="20" width="400" height="200"><element )" + attributes + "/></element>");
        EXPECT_EQ(parent->getChildAt(0)->bounds(), box) << attributes;
    }
}

TEST(NodeBounds, AChangeReachesTheChildrenEvenWhenTheBoxIsReadFirst) {
    const auto parent = build(R"(<element width="400" height="9"><element width="50%" height="9"/></element>)");
    parent->update();
    parent->setWidth(100);
    // Reading the box brings the parent up to date early. That must not use up the mark that tells
    // update to lay out the children, or the child would keep its 200.
    EXPECT_EQ(parent->bounds().width, 100);
    parent->update();
    EXPECT_EQ(parent->getChildAt(0)->bounds().width, 50);
}

TEST(NodeBounds, RecoverFromAPositionThatIsNoNumber) {
    const auto node = build(R"(<element width="10" height="10"/>)");
    // Gives the node a computed box first. If that box were moved by the difference between old
    // and new x, one NaN would stay in it for good.
    node->bounds();
    node->setX(NOT_A_NUMBER);
    node->setX(7);
    EXPECT_EQ(node->bounds().x, 7);
}

TEST(NodeAttributes, AreReadBackAsTheyWereSet) {
    const auto node = build(R"(<element width="300" visible="False" color="-1" x="1, 2, 3, 4" red="0xFF0000" Y="5"/>)");
    // A percentage is read back as its text and not as the size it comes to, while a plain number
    // stays a number.
    node->applyValue(Attrib::Width, "50%");
    EXPECT_EQ(node->getAttribValue(Attrib::Width), Value("50%"));
    node->applyValue(Attrib::Width, 120);
    EXPECT_EQ(node->getAttribValue(Attrib::Width), Value(120));
    // Malformed input leaves the defaults: "False" with a capital does not hide the node, -1 is no
    // colour, a list is no x, and "Y" is not the key "y".
    EXPECT_TRUE(node->visible());
    EXPECT_EQ(node->color(), 0u);
    EXPECT_EQ(node->x() + node->y(), 0);
    EXPECT_THROW(node->getAttribValue(Attrib::Gap), std::invalid_argument);

    // A red map of 0xFF0000 sends red to red, which changes nothing, so no matrix is kept.
    EXPECT_EQ(node->colorMatrix(), nullptr);
    node->setGreen(0xFF0033);
    node->setColorOffset(0x0000FF);
    // The second row holds what green turns into: 0xFF / 255 = 1 red, no green and 0x33 / 255 =
    // 0.2 blue. The offset fills the fourth row.
    EXPECT_EQ(*node->colorMatrix(), (M3D{.m21 = 1, .m22 = 0, .m23 = 0.2, .m43 = 1}));
}

TEST(NodeTree, KeepsTheOrderAndOneParentForEachNode) {
    const auto node =
        build(R"(<element><element name="a"/><element name="b"/><element name="c"/><element name="d"/></element>)");
    XDisplayObject* b = node->find("b");
    // The node leaves its old place before it is inserted, so index 3 is the end of the three that
    // remain.
    node->addChildAt(b, 3);
    EXPECT_EQ(childNames(*node), "acdb");
    // Adding a node elsewhere takes it from its former parent.
    node->find("a")->addChild(b);
    EXPECT_EQ(childNames(*node), "acd");
    EXPECT_TRUE(node->isDeepChild(b));
    EXPECT_FALSE(b->isDeepChild(b));
    // A node cannot go below its own descendant, as that would close a loop.
    EXPECT_THROW(b->addChild(node), std::invalid_argument);
    EXPECT_THROW(node->removeChildAt(3), std::out_of_range);

    node->find("c")->dispose();
    EXPECT_EQ(childNames(*node), "ad");
    node->dispose();
    EXPECT_FALSE(b->valid());
    // A child added to a disposed node is disposed with it.
    EXPECT_FALSE(node->addChild(build("<element/>"))->valid());
}

TEST(NodeTree, LookupsTryDirectChildrenFirstAndThenEachSubtree) {
    const auto node = build(R"(<element>
        <element name="first" visible="false"><element><element name="x" alpha="0.1"/></element></element>
        <element name="second"><element name="x" alpha="0.2"/><element name="first"/></element></element>)");
    // No direct child is called "x", so the subtrees are searched in order and the hidden first
    // one wins. The visible search passes over it and finds the other.
    EXPECT_EQ(node->find("x")->alpha(), 0.1);
    EXPECT_EQ(node->findVisible("x")->alpha(), 0.2);
    // A direct child is returned even though it is hidden, ahead of the visible namesake deeper
    // down.
    EXPECT_EQ(node->findVisible("first"), node->getChildAt(0));
    EXPECT_EQ(node->find("x")->findUp("first"), node->getChildAt(0));
    EXPECT_EQ(node->findText("x"), nullptr);
    // A failed lookup yields one shared node, whatever the name.
    EXPECT_EQ(&node->findSafe("absent"), &node->findSafe("missing"));
    // The result tells whether something changed: it is false for a missing node and for one that
    // is hidden already.
    EXPECT_FALSE(node->setVisible("absent", false));
    EXPECT_FALSE(node->setVisible("first", false));
    EXPECT_TRUE(node->setVisible("first", true));
}

TEST(NodeStates, PassDownOnlyThroughNodesThatHaveThem) {
    const auto node = build(R"(<element><element name="child">
        <state name="normal" alpha="1"/><state name="pressed" alpha="0.5" x="4"/></element></element>)");
    XDisplayObject& child = *node->find("child");
    // The parent lists no states, so an ordinary change stops there, while a forced one goes on to
    // the child.
    node->setState("pressed");
    EXPECT_EQ(child.alpha(), 1);
    node->forceState("pressed");
    EXPECT_EQ(child.alpha(), 0.5);
    node->setEnabled(true);
    EXPECT_EQ(child.alpha(), 1);
    EXPECT_EQ(child.x(), 4) << "leaving a state restores nothing";
}

TEST(NodeStates, MayListEnableWithoutLooping) {
    const auto node = build(R"(<element><state name="normal" enable="false"/>
        <state name="disabled" enable="true" alpha="0.5"/></element>)");
    // Normal disables the node, which leads to the disabled state, whose own enable would lead
    // back to normal. The chain must end there, with the disabled look applied.
    node->forceState("normal");
    EXPECT_FALSE(node->enabled());
    EXPECT_EQ(node->alpha(), 0.5);
}

TEST(NodeStates, MixOnlyTheNumbersThatBothList) {
    const auto node = build(R"(<element><element name="child" width="7">
        <state name="a" x="100" y="9" width="50%"/><state name="b" x="0" width="20"/></element></element>)");
    node->lerpState("a", "b", 0.25);
    const XDisplayObject& child = *node->find("child");
    // A quarter of the way from 100 to 0 is 75. y is missing in the second state, and a percentage
    // cannot be mixed with a number, so y and width stay as they were.
    EXPECT_EQ(child.x(), 75);
    EXPECT_EQ(child.y(), 0);
    EXPECT_EQ(child.width(), 7);
}

using NodeAnimations = UITest;

TEST_F(NodeAnimations, NamesAddUpUntilTheEmptyNameClearsThem) {
    XDisplayObject& node = show(R"(<element width="10" height="10" animation="wobble"/>)");
    for (const char* name : {"wobble", "glow", "unheardOf"}) {
        node.setAnimation(name);
    }
    // A repeated name adds nothing and an unknown one is ignored, which leaves wobble and glow.
    EXPECT_EQ(node.animations().size(), 2);
    node.setAnimation("");
    EXPECT_TRUE(node.animations().empty());

    node.startHighlight();
    // Clearing must also forget that a highlight was running, or the second start would do
    // nothing.
    node.clearAnimations();
    node.startHighlight();
    EXPECT_EQ(node.animations().size(), 1) << "the highlight comes back";
}

TEST_F(NodeAnimations, HaveTheirValuesAtAGivenTime) {
    struct Case {
        const char* name;
        std::uint32_t time;
        double m11;
    };
    for (const Case& expected : {Case{"rotate", 6000, 0.5},
                                 {"rotateFast", 1800, -1},
                                 {"notify", 500, 1.2},
                                 {"notify", 1500, 0.8},
                                 {"zoom", 500, 2.25},
                                 {"wobble", 314, 1.05}}) {
        XDisplayObject& node = show(R"(<element width="10" height="10"/>)");
        node.setAnimation(expected.name);
        // Starting by hand fixes the zero point, so the one frame that follows lands exactly on
        // the given time.
        node.animations()[0]->start();
        frame(expected.time);
        // For the scaling effects m11 is the horizontal scale; for the turning ones it is the
        // cosine of the angle, so 0.5 means 60 degrees and -1 half a turn.
        EXPECT_NEAR(node.globalTransform().m11, expected.m11, 1e-6) << expected.name;
    }
}

TEST_F(NodeAnimations, ThePulseRunsOnceAndItsTimeRunsOnWhileHidden) {
    XDisplayObject& node = show(R"(<element width="10" height="10"/>)");
    node.blubb();
    node.blubb();
    EXPECT_EQ(node.animations().size(), 1);
    node.setVisible(false);
    run(600);
    // The pulse is over by now, but a hidden node does not clear it away. The first frame after it
    // is shown again does, without playing it anew.
    EXPECT_TRUE(node.hasAnimation<XBlubbAnimation>());
    node.setVisible(true);
    frame();
    EXPECT_FALSE(node.hasAnimation<XBlubbAnimation>());
}

TEST_F(NodeAnimations, ZeroSizesAndDurationsDivideNothing) {
    XDisplayObject& node = show(R"(<element width="60" height="0"/>)");
    node.startHighlight();
    run(100);
    // The highlight widens 60 units by 6, a factor of 1.1. A height of 0 allows no such factor, so
    // the vertical scale stays at 1.
    EXPECT_NEAR(node.globalTransform().m11, 1.1, 1e-9);
    EXPECT_EQ(node.globalTransform().m22, 1);
    node.stop();
    run(200);
    EXPECT_EQ(node.globalTransform().m11, 1);
    // A fade without duration is finished at once, instead of dividing zero by zero.
    EXPECT_EQ(make<XFadeOutAnimation>(0)->getCurrentAlpha(), 0);
}

} // namespace
} // namespace quellan::test
