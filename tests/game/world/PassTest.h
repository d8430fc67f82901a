/*
 * Renders single passes on a real GPU into a 128 x 128 picture and lets tests check its pixels and
 * the GPU's counters. The fixture is itself the WorldScene, so questions about camera distance and
 * mode get the answers set here. A test provides textures, adds layers to the scene, then calls
 * shoot() and showsAt(), or cost().
 */
#pragma once

// A small scene for single passes, seen from straight above: 32 x 32 world units around the origin, +z at the top.

#include <gtest/gtest.h>

#include <algorithm>
#include <cstdint>
#include <memory>
#include <string>
#include <string_view>
#include <utility>

#include "game/profile/ProfileManager.h"
#include "game/world/WorldScene.h"
#include "game/world/WorldSettings.h"
#include "game/world/renderer/SceneRenderer.h"
#include "system/browsergame/LocalSettings.h"
#include "system/gfx/GfxTestTools.h"
#include "system/gfx/texture/RenderTexture.h"
#include "system/gfx/texture/SpriteSheet.h"
#include "system/load/LoadingManager.h"
#include "system/math/OrthoCamera.h"
#include "system/math/PerspectiveCamera.h"
#include "system/utils/Utils.h"

namespace quellan::test {

class PassTest : public testing::Test, public WorldScene {
protected:
    static constexpr int SIDE = 128;
    static constexpr double SPAN = 32;

    explicit PassTest(platform::GpuProfile profile = platform::GpuProfile::STANDARD)
        : gpu(TestGpu::REAL, SIDE, SIDE, profile) {
        const auto camera = std::make_shared<OrthoCamera>();
        camera->setWidth(SPAN);
        camera->setHeight(SPAN);
        // The view runs straight down the y axis, so y can't serve as the up direction; z does,
        // which puts +z at the top.
        camera->lookAt({}, {0, 60, 0}, V3D::Z_AXIS);
        scene->setRendererCamera(camera);
        RenderManager::instance().addRenderChild(scene);
    }

    XEventDispatcher* events() override { return scene; }
    // Below 35 there is only terrain, with a factor of 1, and from 45 on only the zoomed view,
    // with 0. In between both modes hold and the factor falls evenly, to 0.5 at 40.
    bool terrainMode() const override { return mDistance < 45; }
    bool zoomMode() const override { return mDistance >= 35; }
    double terrainFactor() const override { return std::clamp((45 - mDistance) / 10, 0.0, 1.0); }
    double cameraDistance() const override { return mDistance; }

    /// Only for the passes: the picture keeps its camera.
    void zoomTo(double distance) {
        // The distance is stored first, so that whoever reacts to the two notices already reads
        // the new one.
        mDistance = distance;
        WorldSettings::instance().tell();
        scene->dispatchSimpleXEvent(TERRAIN_VISIBILITY_CHANGE);
    }
    // This replaces the orthographic camera, after which the sums in showsAt() no longer fit the
    // picture.
    void lookFrom(const V3D& eye) {
        const auto camera = std::make_shared<PerspectiveCamera>();
        camera->setFar(1000);
        camera->lookAt({}, eye);
        scene->setRendererCamera(camera);
    }
    static void setOption(std::string_view key, bool on) {
        ProfileManager::instance().setLocalSetting(key, on);
        WorldSettings::instance().tell();
    }

    /// These two take the place of a baked file.
    static void provide(std::string_view path, Ref<BaseObject> texture) {
        LoadingManager::instance().addData(LoadingManager::textureKey(path), std::move(texture));
    }
    static void provideAtlas(const std::string& path, const std::string& frame, const platform::Picture& page) {
        const int side = page.width;
        // The one frame covers the whole page, which has to be square because its width also
        // serves as its height.
        const AtlasFile atlas{"page.png", side, side, {{frame, 0, 0, side, side, side, side}}};
        LoadingManager::instance().addData(path, Ref<BaseObject>(make<SpriteSheet>(path, textureOf(page), atlas)));
    }

    template <class Layer>
    Layer& add(Ref<Layer> layer) {
        scene->addRenderChild(layer);
        return *layer;
    }
    template <class Layer>
    Layer& add() {
        return add(Ref<Layer>(&Layer::instance()));
    }

    /// Draws a frame and returns the scene's target, alpha included.
    static platform::Picture shoot() {
        RenderManager::instance().draw();
        return TestGpu::read(RenderManager::instance().renderTarget());
    }
    static testing::AssertionResult showsAt(const platform::Picture& picture, double x, double z, std::uint32_t argb) {
        // There are four pixels to a unit, and rows count downwards, hence the minus for z: x = 8,
        // z = 8 gives column 96, row 32.
        return pixelIs(picture, toInt(SIDE * (0.5 + x / SPAN)), toInt(SIDE * (0.5 - z / SPAN)), argb, 3);
    }
    /// What one frame adds to the GPU's counters.
    platform::GpuCounters cost() {
        // This is a copy, so it keeps the old values while draw() raises the counters.
        const platform::GpuCounters before = gpu.counters();
        RenderManager::instance().draw();
        const platform::GpuCounters& after = gpu.counters();
        return {.draws = after.draws - before.draws,
                .triangles = after.triangles - before.triangles,
                .bufferUploads = after.bufferUploads - before.bufferUploads};
    }

    FakeClock clock;
    TestGpu gpu;
    Ref<SceneRenderer> scene = make<SceneRenderer>();

private:
    double mDistance = 17;
    // Being declared last, it is destroyed first, while the scene and the GPU still exist.
    Hook<WorldScene> mHook{*this};
};

} // namespace quellan::test
