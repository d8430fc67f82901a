#pragma once

#include <cstdint>
#include <map>
#include <memory>
#include <set>
#include <string>
#include <utility>
#include <vector>

#include "game/world/WorldScene.h"
#include "game/world/ZoomMap.h"
#include "system/gfx/Renderer.h"
#include "system/gfx/buffer/Injection.h"

namespace quellan::test {

/// Stands in for the world on screen while it lives: real pools that are never drawn, and notes of everything else.
class FakeScene : public WorldScene, public ZoomMap {
public:
    struct Mark {
        std::string sprite;
        Point offset;
        std::uint32_t color = 0;
    };
    using Slot = std::pair<BillboardPool, int>;

    /// The terrain's pool has room for this many chunks.
    explicit FakeScene(int chunks = 100);

    /// Flips the mode, and says so.
    void setTerrainMode(bool terrainMode);

    XEventDispatcher* events() override { return mObjects; }
    bool terrainMode() const override { return mTerrainMode; }
    Renderer* terrainPass() override { return mTerrain; }
    Renderer* ribbonPass(RibbonPass pass) override { return mRibbons.at(pass); }
    RenderObject* objectLayer() override { return mObjects; }
    void dynamicShadow(double x, double z, double) override { blobShadows.push_back({x, z}); }
    bool bakesShadows() const override { return true; }
    Ref<Injection> bakeColonyShadow(Mesh3D&, double x, double z) override;
    Ref<Injection> addColonyMarker(double, double, double) override;
    Ref<RenderObject> addFireworks(double milliseconds, double, std::shared_ptr<const Base3D>) override;
    Ref<RenderObject> createSmoke(double) override { return make<RenderObject>(); }
    void queueSmoke(RenderObject&, const M3D& matrix) override { smoke.push_back(matrix.getPos()); }
    void queueTransparent(ColonyMesh3D&) override { ++glassParts; }

    int free(BillboardPool pool) override;
    void setBillboard(BillboardPool pool, int slot, const V3D&, const Billboard& billboard) override;
    void removeBillboard(BillboardPool pool, int slot) override { billboards.erase({pool, slot}); }
    void updateTrack(Track& track) override { trackLines.insert(&track); }
    void removeTrack(Track& track) override { trackLines.erase(&track); }

    std::vector<Point> blobShadows;
    std::vector<Point> bakedShadows;
    int colonyMarkers = 0;
    /// The duration of each.
    std::vector<double> fireworks;
    std::vector<V3D> smoke;
    int glassParts = 0;
    /// Every slot that is taken; a blank one has no sprite.
    std::map<Slot, Mark> billboards;
    std::set<const Track*> trackLines;

private:
    bool mTerrainMode = true;
    Ref<RenderObject> mObjects = make<RenderObject>();
    Ref<Renderer> mTerrain;
    std::map<RibbonPass, Ref<Renderer>> mRibbons;
    Hook<WorldScene> mSceneHook{*this};
    Hook<ZoomMap> mZoomHook{*this};
};

} // namespace quellan::test
