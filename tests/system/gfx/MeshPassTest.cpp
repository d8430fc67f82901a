/*
 * Renders one triangle with real pixels and compares the centre of the picture with colours worked
 * out by hand from the shading formulas. MeshScene sets up light, camera, sky and the three
 * texture maps, and the tests then vary one thing at a time: the pass, the atlas regions, depth
 * and facing, or the GPU profile. Because the inputs are the same throughout, the expected colours
 * can be derived from one another.
 */
#include <gtest/gtest.h>

#include <algorithm>
#include <cstdint>
#include <memory>

#include "harness/SampleMeshes.h"
#include "system/gfx/GfxTestTools.h"
#include "system/gfx/mesh/GlassRenderer.h"
#include "system/gfx/mesh/Mesh3D.h"
#include "system/gfx/mesh/MeshData.h"
#include "system/gfx/mesh/XRenderer.h"
#include "system/gfx/texture/SubTexture2D.h"
#include "system/gfx/texture/TextureCube.h"
#include "system/gfx/texture/TextureFile.h"
#include "system/load/LoadingManager.h"
#include "system/math/PerspectiveCamera.h"

namespace quellan::test {
namespace {

// As fractions the colour is (0.8, 0.6, 0.4). The normal decodes by 2c - 1 to about (0.6, 0,
// 0.804) before it is turned into the world. The material's red, 0.2, is the share of sky and its
// green, 0.6, the strength of the paint.
constexpr std::uint32_t COLOR = 0xFFCC9966;
constexpr std::uint32_t NORMAL = 0xFFCC80E6;
constexpr std::uint32_t MATERIAL = 0xFF339900;

/// The camera looks along +z at a triangle whose normal map bends the normal to (-0.6, 0, -0.804). With the light at
/// (-0.8, 0, -0.6) the diffuse factor is 0.25 + 0.5 * 0.962 = 0.731; the view ray is mirrored to (-0.965, 0, -0.293),
/// which gives a highlight of 0.2 * 0.948^4 = 0.161 and meets the sky's -X face, (0.2, 0.4, 0.6).
class MeshScene {
public:
    explicit MeshScene(platform::GpuProfile profile = platform::GpuProfile::STANDARD)
        : gpu(TestGpu::REAL, SIDE, SIDE, profile) {
        RenderManager& manager = RenderManager::instance();
        manager.setClearColor(BLACK);
        manager.directionalLight() = {-0.8, 0, -0.6};
        manager.setTexDefaultEnvMap(sky());
        const auto camera = std::make_shared<PerspectiveCamera>();
        // The target comes first and the eye second. The point (0.25, 0.25) lies well inside the
        // triangle.
        camera->lookAt({0.25, 0.25, 0}, {0.25, 0.25, -10});
        manager.setRendererCamera(camera);

        data->load(triangleMesh());
        data->setSpecular(0.2);
        data->setTexColor(plainTexture(COLOR));
        data->setTexNormal(plainTexture(NORMAL));
        data->setTexMaterial(plainTexture(MATERIAL));
        // Lets the sky file be fetched and the maps be uploaded before a test renders.
        clock.run(100);
    }

    Ref<Mesh3D> addPaintedMesh(const Ref<MeshRenderer>& pass = {}) {
        auto mesh = make<Mesh3D>(data, 1, pass);
        // Paint adds 0.6 * (extra - 1) to the colour: green is 0.6 + 0.6 * (0.8 - 1) = 0.48 and
        // blue is 0.4 + 0.6 * (0.6 - 1) = 0.16.
        mesh->setExtraColor(0xFFCC99);
        mesh->setColor(0xFFCCFFFF);
        mesh->setColorOffsetBlue(0.1);
        RenderManager::instance().addRenderChild(mesh);
        return mesh;
    }

    testing::AssertionResult centreIs(std::uint32_t argb) const {
        return pixelIs(gpu.render(), SIDE / 2, SIDE / 2, argb);
    }

    // Members are built in this order and destroyed in reverse, so the mesh data is created after
    // the clock and the GPU and goes before them.
    FakeClock clock;
    TestGpu gpu;
    Ref<MeshData> data = make<MeshData>("triangle.3do");

private:
    // An odd side gives the picture a true middle pixel, 32, on the camera's axis.
    static constexpr int SIDE = 65;

    static Ref<TextureCube> sky() {
        constexpr int FACE_PIXELS = 4 * 4;
        constexpr int NEGATIVE_X = 1;
        Bytes faces(platform::CUBE_FACES * FACE_PIXELS * 4);
        for (int pixel = 0; pixel < FACE_PIXELS; ++pixel) {
            // The bytes are in the order blue, green, red, alpha. The other five faces stay zero,
            // so a wrongly mirrored ray would add no sky at all.
            std::ranges::copy(Bytes{0x99, 0x66, 0x33, 0xFF}, &faces[(NEGATIVE_X * FACE_PIXELS + pixel) * 4]);
        }
        LoadingManager::instance().fetcher().addMemoryFile(
            "sky.atf", writeTextureFile({TextureFormat::BGRA, true, 4, 4, 1, faces}));
        return make<TextureCube>("sky.atf");
    }
};

/// Paint leaves (0.8, 0.48, 0.16); lit, with a fifth of the sky, (0.786, 0.592, 0.398) and alpha 1.361; then red
/// times 0.8, and blue plus a tenth of the alpha.
constexpr std::uint32_t OPAQUE_RESULT = 0xFFA09788;

// In bytes, red is 0.786 * 0.8 * 255 = 160, green 0.592 * 255 = 151 and blue (0.398 + 0.136) * 255
// = 136.
TEST(MeshPass, OpaqueFollowsTheFormulasAlsoAfterALoss) {
    MeshScene scene;
    scene.addPaintedMesh();
    EXPECT_TRUE(scene.centreIs(OPAQUE_RESULT));

    loseAndRecover(scene.gpu, scene.clock);
    EXPECT_TRUE(scene.centreIs(OPAQUE_RESULT));
}

TEST(MeshPass, EachMapIsReadFromItsOwnRegionOfAnAtlas) {
    constexpr int PAGE = 32, REGION = 8;
    // The page is white but for one region, and none of them lies where the whole page would be read.
    const auto region = [](int left, int top, std::uint32_t argb) {
        platform::Picture page = platform::Picture::filled(PAGE, PAGE, WHITE);
        for (int i = 0; i < REGION * REGION; ++i) {
            page.setArgb(left + i % REGION, top + i / REGION, argb);
        }
        const Rectangle area{1.0 * left, 1.0 * top, REGION, REGION};
        return make<SubTexture2D>(textureOf(page), area, "region", Rectangle{0, 0, REGION, REGION});
    };
    MeshScene scene;
    const auto mesh = scene.addPaintedMesh();
    // The three regions lie in different places, so reading one map with another's coordinates
    // would find white and change the result.
    mesh->setTexColor(region(16, 0, COLOR));
    mesh->setTexNormal(region(0, 16, NORMAL));
    mesh->setTexMaterial(region(24, 16, MATERIAL));
    scene.clock.run(100);
    EXPECT_TRUE(scene.centreIs(OPAQUE_RESULT));
}

TEST(MeshPass, ClockwiseFacesShowAndNearerOnesHideTheRest) {
    MeshScene scene;
    const auto front = scene.addPaintedMesh();
    const auto behind = scene.addPaintedMesh();
    // The eye is at z = -10, so this mesh is farther away. It is also drawn later, so only the
    // depth test can keep it hidden.
    behind->base().pos.z = 1;
    // Offsets of 1 saturate the channels, which makes this mesh plain white wherever it shows.
    behind->setColorOffsetRed(1);
    behind->setColorOffsetGreen(1);
    behind->setColorOffsetBlue(1);
    EXPECT_TRUE(scene.centreIs(OPAQUE_RESULT));

    front->setCcw(false);
    EXPECT_TRUE(scene.centreIs(WHITE));

    behind->base().pos.z = -9.93; // Between the eye and the near plane.
    EXPECT_TRUE(scene.centreIs(BLACK));
}

TEST(MeshPass, TheConstrainedProfileMirrorsNothing) {
    MeshScene scene(platform::GpuProfile::CONSTRAINED);
    scene.addPaintedMesh();
    // Without the sky's fifth, red is 0.746 * 0.8 = 0.597 and green 0.512. Alpha drops to 1.161,
    // so blue is 0.278 + 0.116 = 0.394.
    EXPECT_TRUE(scene.centreIs(0xFF988364));
}

TEST(MeshPass, TintedGlassIgnoresPaintColourAndFacing) {
    MeshScene scene;
    const auto mesh = scene.addPaintedMesh();
    mesh->setCcw(false);
    // The mesh leaves the scene so that its own pass does not draw it as well as the glass pass
    // below.
    mesh->removeFromRenderParent();
    const auto pass = make<XRenderer>();
    drawEachFrame([&] { pass->renderMesh(*mesh, *scene.data); });
    // (0.4 * (0.746, 0.6, 0.453) + sky) * tint * 0.7
    EXPECT_TRUE(scene.centreIs(0xFF516454));
}

TEST(MeshPass, ClearGlassIsColouredByWhatItMirrors) {
    MeshScene scene;
    const auto glass = make<GlassRenderer>();
    glass->setAlpha(0.4);
    scene.addPaintedMesh(glass);
    // ((0.8, 0.6, 0.4) * 2.16 + 0.948^16) * sky * 0.4
    EXPECT_TRUE(scene.centreIs(0xFF2C464F));
    // The glass pass must leave depth writing switched on for whatever is drawn after it.
    EXPECT_TRUE(scene.gpu.context().state().depthWrite);
}

} // namespace
} // namespace quellan::test
