/*
 * Follows meshes from file to scene: loading data with its material and bounds, merging
 * attachments into one geometry or building child nodes for them, and then drawing, hit testing
 * and culling the nodes. Files are placed in the fetcher's memory and loading advances with the
 * fake clock, so a test decides which parts have arrived at a given moment. Most expectations
 * count triangles, since each sample file holds one, or compare positions of transformed points.
 */
#include <fmt/core.h>
#include <gtest/gtest.h>

#include <string>
#include <utility>
#include <vector>

#include "harness/FakeClock.h"
#include "harness/MathMatchers.h"
#include "harness/SampleMeshes.h"
#include "harness/TestGpu.h"
#include "harness/Warnings.h"
#include "system/gfx/RenderManager.h"
#include "system/gfx/mesh/Mesh3D.h"
#include "system/gfx/mesh/MeshData.h"
#include "system/gfx/mesh/MeshRenderer.h"
#include "system/load/LoadingManager.h"
#include "system/math/PerspectiveCamera.h"

namespace quellan::test {
namespace {

/// Notes where the point (1, 0, 0) of each mesh that it is to draw lands in the world.
struct RecordingPass : MeshRenderer {
    // Draws nothing and reads the manager's current matrix, which at this moment is the world
    // transform of the mesh.
    void renderMesh(Mesh3D&, MeshData&) override {
        drawnAt.push_back(RenderManager::instance().translationMatrix().transformPoint(V3D::X_AXIS));
    }

    std::vector<V3D> drawnAt;
};

class Mesh : public testing::Test {
protected:
    // Only makes the file available; nothing is loaded until somebody asks for its data.
    static void addFile(const std::string& path, const MeshFile& file) {
        LoadingManager::instance().fetcher().addMemoryFile(path, writeMeshFile(file));
    }

    Ref<MeshData> load(const std::string& path, const MeshFile& file, bool merge = false) {
        addFile(path, file);
        Ref<MeshData> data = LoadingManager::instance().getMeshData(path, merge);
        // One frame of the clock is enough for the file to arrive and be parsed.
        mClock.frame();
        return data;
    }

    // A vertex takes stride() floats, and its position is the first three of them.
    static V3D position(const MeshData& data, int vertex) {
        const float* floats = &data.vertexData()[vertex * data.stride()];
        return {floats[0], floats[1], floats[2]};
    }

    FakeClock mClock;
    TestGpu mGpu;
};

TEST_F(Mesh, DataTakesMaterialAndBoundsFromItsFile) {
    MeshFile file = triangleMesh();
    // A .png name is changed to .atf, while a name that already ends so keeps its spelling,
    // capitals included.
    file.material->colorTexture = "mesh/texture/a.png";
    file.material->normalTexture = "mesh/normal/a.ATF";
    const Ref<MeshData> data = load("mesh/a.3do", file);
    ASSERT_TRUE(data->ready());
    EXPECT_EQ(data->texColorName(), "mesh/texture/a.atf");
    EXPECT_EQ(data->texNormalName(), "mesh/normal/a.ATF");
    // The file has no bounds yet, so they come from the vertices. Bounds in the file, as set
    // below, take precedence even where they are smaller than the geometry.
    EXPECT_EQ(data->bounds(), (MeshBounds{{0, 0, 0}, {1, 1, 0}}));
    EXPECT_EQ(readMeshFile(data->fetchData({})).geometry, file.geometry);

    file.bounds = MeshBounds{{0, 0, 0}, {0.5, 0.5, 0.5}};
    EXPECT_EQ(load("mesh/b.3do", file)->maxX(), 0.5);
}

TEST_F(Mesh, BadFileIsLoggedAndNeverReady) {
    const ExpectWarning warning("mesh/bad.3do");
    LoadingManager::instance().fetcher().addMemoryFile("mesh/bad.3do", Bytes{1, 2, 3});
    const Ref<Mesh3D> mesh = make<Mesh3D>(LoadingManager::instance().getMeshData("mesh/bad.3do"));
    mClock.frame();
    EXPECT_FALSE(mesh->meshData()->ready());
    EXPECT_EQ(mesh->triangles(), 0);
}

TEST_F(Mesh, PaddingIsCutOnlyAtExactly170Triangles) {
    for (const auto& [triangles, drawn] : {std::pair(170, 1), std::pair(171, 171)}) {
        MeshGeometry geometry = triangleMesh().geometry;
        // The added indices are zero and form empty triangles behind the real one. With 170
        // triangles they are cut off, with 171 they are kept.
        geometry.indices.resize(triangles * 3);
        const Ref<MeshData> data = make<MeshData>("padded");
        data->setMeshData(geometry);
        EXPECT_EQ(data->triangles(), drawn);
    }
}

TEST_F(Mesh, MergingPlacesLoadedPartsDepthFirst) {
    load("mesh/part.3do", triangleMesh());
    // This file is offered but not loaded, so its part is missing when the merge takes place.
    addFile("mesh/late.3do", triangleMesh());
    const MeshAttachment inner{.file = "mesh/part.3do", .pos = {1, 0, 0}};
    const MeshAttachment turned{"mesh/part.3do", 2, {0, 5, 0}, {0, 90, 0}, {inner}};
    const MeshAttachment late{.file = "mesh/late.3do", .pos = {0, 0, 7}, .children = {inner}};
    const Ref<MeshData> data = load("mesh/whole.3do", triangleMesh({turned, late}), true);

    ASSERT_EQ(data->triangles(), 4);
    // Vertices 0 to 2 belong to the whole, 3 to 5 to the turned part, 6 to 8 to its child and 9 to
    // 11 to the child of the late part. Vertex 5 is (1, 0, 0), doubled and turned to (0, 0, -2),
    // then raised by 5.
    EXPECT_TRUE(isNear(position(*data, 5), {0, 5, -2}));
    // The child's corner (1, 0, 0) moves to (2, 0, 0) and is turned to (0, 0, -2). With the
    // parent's scale it would lie at z = -4.
    EXPECT_TRUE(isNear(position(*data, 8), {0, 5, -2})) << "children are turned but not scaled";
    EXPECT_TRUE(isNear(position(*data, 11), {2, 0, 7})) << "the children of a missing part are there";
    EXPECT_EQ(data->indexData().back(), 11);
    // Merged attachments are part of the geometry, so creating nodes for them as well would draw
    // them twice.
    EXPECT_EQ(make<Mesh3D>(data)->numChildren(), 0);
}

TEST_F(Mesh, MergingSkipsWhatTheIndicesCannotAddress) {
    MeshFile large = triangleMesh();
    // The first large part fits behind the 3 vertices of the whole. The second would need 80003
    // vertices, more than 16-bit indices can address.
    large.geometry.vertices.resize(40000);
    load("mesh/large.3do", large);
    const ExpectWarning warning("no room left");
    EXPECT_EQ(load("mesh/whole.3do", triangleMesh({{"mesh/large.3do"}, {"mesh/large.3do"}}), true)->triangles(), 2);
}

TEST_F(Mesh, NodeCompletesWhenAttachmentsFromBothSourcesHaveLoaded) {
    // The house gets children from two places: the flag from the root's attachment list and the
    // door from its own file.
    addFile("mesh/root.3do", triangleMesh({{.file = "mesh/house.3do", .children = {{"mesh/flag.3do"}}}}));
    addFile("mesh/house.3do", triangleMesh({{"mesh/door.3do"}}));
    addFile("mesh/door.3do", triangleMesh());
    const Ref<MeshData> flag = make<MeshData>("mesh/flag.3do");
    // The flag is registered under its key but holds no data yet, so the root must keep waiting
    // for it.
    LoadingManager::instance().addData(LoadingManager::meshKey("mesh/flag.3do"), Ref<BaseObject>(flag));

    const Ref<Mesh3D> root = make<Mesh3D>(LoadingManager::instance().getMeshData("mesh/root.3do"));
    int completions = 0;
    root->addXEventListener(Mesh3D::MESH_COMPLETE, Listener::unowned([&] { ++completions; }));
    root->setExtraColor(0x112233);
    mClock.run(200);
    // Root, house and door have arrived; the flag's triangle is still missing.
    EXPECT_EQ(root->triangles(), 3);
    EXPECT_EQ(completions, 0);

    flag->load(triangleMesh());
    EXPECT_EQ(completions, 1);
    EXPECT_EQ(root->triangles(), 4);
    // The colour was set before there were any children, and it still reaches the second level.
    EXPECT_EQ(as<Mesh3D>(root->getChildAt(0)->getChildAt(1))->extraColor(), 0x112233u);
}

TEST_F(Mesh, MeshesThatAttachEachOtherEnd) {
    const ExpectWarning warning("attaches itself");
    // The root shows a and then b. Inside b both attachments lead back to a file that is already
    // on the path, so they are dropped and two triangles remain.
    addFile("mesh/b.3do", triangleMesh({{"mesh/a.3do"}, {"mesh/b.3do"}}));
    const Ref<Mesh3D> root = make<Mesh3D>(load("mesh/a.3do", triangleMesh({{"mesh/b.3do"}})));
    mClock.run(200);
    EXPECT_EQ(root->triangles(), 2);
    EXPECT_TRUE(root->meshComplete());
}

TEST_F(Mesh, AttachmentsThatMultiplyFromFileToFileAreBounded) {
    const ExpectWarning warning("too many attachments");
    const auto fanTo = [](int next) {
        return triangleMesh(std::vector<MeshAttachment>(6, {fmt::format("mesh/{}.3do", next)}));
    };
    // Five levels of six attachments would make 6 + 36 + 216 + 1296 + 7776 = 9330 nodes. The limit
    // stops at 1000 besides the root, and the mesh still counts as complete.
    for (int file = 1; file < 5; ++file) {
        addFile(fmt::format("mesh/{}.3do", file), fanTo(file + 1));
    }
    addFile("mesh/5.3do", triangleMesh());
    const Ref<Mesh3D> root = make<Mesh3D>(load("mesh/0.3do", fanTo(1)));
    mClock.run(500);
    EXPECT_EQ(root->triangles(), 1 + 1000);
    EXPECT_TRUE(root->meshComplete());
}

TEST_F(Mesh, ScaleAndFrameActOnTheChildren) {
    const Ref<MeshData> data = load("mesh/a.3do", triangleMesh());
    const Ref<RecordingPass> pass = make<RecordingPass>();
    const Ref<Mesh3D> parent = make<Mesh3D>(data, 2, pass);
    const Ref<Mesh3D> child = make<Mesh3D>(data, 1, pass);
    parent->base().pos = {10, 0, 0};
    parent->setRotationY(90);
    child->base().pos = {0, 1, 0};
    parent->addRenderChild(child);

    parent->draw();
    // Hiding the parent hides the child with it, so the second draw records nothing.
    parent->setVisible(false);
    parent->draw();
    ASSERT_EQ(pass->drawnAt.size(), 2u);
    EXPECT_TRUE(isNear(pass->drawnAt[0], {10, 0, -2}));
    // The child's point is (1, 1, 0) in the parent. Scaled by 2 and turned it becomes (0, 2, -2),
    // and the parent's position adds 10 to x.
    EXPECT_TRUE(isNear(pass->drawnAt[1], {10, 2, -2}));
    EXPECT_EQ(RenderManager::instance().translationMatrix(), M3D::IDENTITY);
}

TEST_F(Mesh, MaterialOverrideOfZeroDoesNotHold) {
    const Ref<Mesh3D> mesh = make<Mesh3D>(load("mesh/a.3do", triangleMesh()));
    mesh->setAmbient(0.7);
    mesh->setDiffuse(0);
    EXPECT_EQ(mesh->ambient(), 0.7);
    // Zero counts as no override, so the value in force stays at 0.5.
    EXPECT_EQ(mesh->diffuse(), 0.5);
}

TEST_F(Mesh, IsHitAndCulledWhereItStands) {
    const Ref<Mesh3D> back = make<Mesh3D>(load("mesh/a.3do", triangleMesh()));
    back->base().pos = {0, 0, 10};
    const Ref<Mesh3D> front = back->clone();
    // Relative to its parent this puts the front mesh at x = 0.5 and z = 8.
    front->base().pos = {0.5, 0, -2};
    back->addRenderChild(front);
    // Both triangles lie on this ray and the nearer one wins. At x = 0.2 the ray passes left of
    // the front mesh, and (0.9, 0.9) is inside the bounding boxes but beyond the slanted edges.
    EXPECT_EQ(back->testHit(V3D::Z_AXIS, {0.7, 0.1, 0}, true), front);
    EXPECT_EQ(back->testHit(V3D::Z_AXIS, {0.2, 0.1, 0}, true), back);
    EXPECT_EQ(back->testHit(V3D::Z_AXIS, {0.9, 0.9, 0}, true), nullptr);

    const Frustum frustum = PerspectiveCamera().frustum();
    EXPECT_TRUE(back->isFrustumVisible(frustum));
    back->base().pos.z = 101;
    EXPECT_FALSE(back->isFrustumVisible(frustum));
}

} // namespace
} // namespace quellan::test
