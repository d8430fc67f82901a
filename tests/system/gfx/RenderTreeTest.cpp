/*
 * Draws small trees of render nodes and compares the order of drawing with a string. Nodes made by
 * node() append their letter to a shared buffer, which drawOrder() empties before it draws, so a
 * result covers a single pass. Further tests let a node dispose itself in mid-draw and put one
 * camera inside the reach of another.
 */
#include <gtest/gtest.h>

#include <memory>
#include <string>

#include "system/gfx/GfxTestTools.h"
#include "system/math/PerspectiveCamera.h"

namespace quellan::test {
namespace {

struct RenderTree : testing::Test {
    Ref<RenderObject> node(char name) {
        return make<DrawNode>([this, name] { drawn += name; });
    }

    std::string drawOrder(RenderObject& top) {
        drawn.clear();
        top.draw();
        return drawn;
    }

    std::string drawn;
    Ref<RenderObject> root = make<RenderObject>();
};

TEST_F(RenderTree, AddingAChildMovesIt) {
    const auto a = node('a');
    const auto b = node('b');
    root->addRenderChild(a);
    root->addRenderChild(b);
    root->addRenderChildAt(node('c'), 0);
    EXPECT_EQ(drawOrder(*root), "cab");

    // The order is c, a, b here. Adding a again takes it from the middle to the end instead of
    // listing it twice.
    root->addRenderChild(a);
    EXPECT_EQ(drawOrder(*root), "cba");

    a->addRenderChild(b);
    a->setVisible(false);
    EXPECT_EQ(drawOrder(*root), "cab") << "a plain node does not test its visibility";
    EXPECT_EQ(root->getChildIndex(b), -1);
    EXPECT_EQ(b->rendererParent(), a.get());
}

TEST_F(RenderTree, AChildMayDisposeItselfWhileItDraws) {
    const Ref<RenderObject> mortal = make<DrawNode>([this] { root->getChildAt(0)->dispose(); });
    const auto grandchild = node('g');
    mortal->addRenderChild(grandchild);
    root->addRenderChild(mortal);
    root->addRenderChild(node('a'));

    // The disposed node's child is skipped, hence no g, while the sibling after it still gets its
    // turn.
    EXPECT_EQ(drawOrder(*root), "a");
    EXPECT_EQ(root->numChildren(), 1);
    EXPECT_TRUE(grandchild->valid());
}

TEST_F(RenderTree, AnInnerCameraLeavesOnlyItsEyeBehind) {
    RenderManager& manager = RenderManager::instance();
    const auto outer = std::make_shared<PerspectiveCamera>();
    const auto inner = std::make_shared<PerspectiveCamera>();
    outer->lookAt({}, {0, 0, -5});
    inner->lookAt({}, {3, 1, 0});
    const Ref<RenderObject> innerNode =
        make<DrawNode>([&] { EXPECT_EQ(manager.viewProjectionMatrix(), inner->viewProjection()); });
    innerNode->setRendererCamera(inner);
    root->setRendererCamera(outer);
    root->addRenderChild(innerNode);
    root->addRenderChild(make<DrawNode>([&] {
        EXPECT_EQ(manager.viewProjectionMatrix(), outer->viewProjection());
        // The matrix is back to the outer camera's by now, but the eye position is still the inner
        // one.
        EXPECT_EQ(manager.cameraPos(), inner->pos);
    }));
    root->addRenderChild(node('z'));

    EXPECT_EQ(drawOrder(*root), "z");
    EXPECT_EQ(manager.viewProjectionMatrix(), M3D{});

    EXPECT_EQ(manager.camera(), nullptr);
    // Reading camera() on the root also makes that camera the manager's current one, so the null
    // check has to come first.
    EXPECT_EQ(root->camera(), outer.get());
    EXPECT_EQ(manager.camera(), outer.get());
}

} // namespace
} // namespace quellan::test
