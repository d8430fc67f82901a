/*
 * Records what world entities ask of the scene, so that tests can read it back from the public
 * members. Terrain and ribbons get real buffers, while shadows, markers and fireworks are noted
 * and answered with fresh empty objects.
 */
#include "harness/game/FakeScene.h"

#include <memory>

#include "game/world/data/TrackRibbon.h"
#include "game/world/terrain/Chunk.h"
#include "system/gfx/buffer/IndexBuffer.h"
#include "system/gfx/buffer/VertexBuffer.h"

namespace quellan::test {
namespace {

constexpr int RIBBON_ENTRIES = 6000;
constexpr int FIRST_FREE_SLOT = 10;

struct Pool : Renderer {
    Pool(int entries, int stride) {
        mVertexBuffer = make<VertexBuffer>(entries, stride);
        mIndexBuffer = make<IndexBuffer>(entries);
    }
};

} // namespace

FakeScene::FakeScene(int chunks) : mTerrain(make<Pool>(chunks * Chunk::SIZE, TerrainVertex::STRIDE)) {
    for (const RibbonPass pass : {RibbonPass::PLAIN, RibbonPass::DIGITAL, RibbonPass::HIGHLIGHT}) {
        mRibbons[pass] = make<Pool>(RIBBON_ENTRIES, RibbonVertex::STRIDE);
    }
}

void FakeScene::setTerrainMode(bool terrainMode) {
    // Set before the event goes out, so a listener that asks terrainMode() gets the new value.
    mTerrainMode = terrainMode;
    events()->dispatchSimpleXEvent(TERRAIN_VISIBILITY_CHANGE);
}

Ref<Injection> FakeScene::bakeColonyShadow(Mesh3D&, double x, double z) {
    bakedShadows.push_back({x, z});
    return make<Injection>();
}

Ref<Injection> FakeScene::addColonyMarker(double, double, double) {
    ++colonyMarkers;
    return make<Injection>();
}

Ref<RenderObject> FakeScene::addFireworks(double milliseconds, double, std::shared_ptr<const Base3D>) {
    fireworks.push_back(milliseconds);
    return make<RenderObject>();
}

int FakeScene::free(BillboardPool pool) {
    int slot = FIRST_FREE_SLOT;
    // try_emplace() fails on a taken slot, and otherwise reserves it with a blank mark. With 10
    // and 11 taken it gives 12; once 10 is removed, the next call gives 10 again.
    while (!billboards.try_emplace({pool, slot}).second) {
        ++slot;
    }
    return slot;
}

void FakeScene::setBillboard(BillboardPool pool, int slot, const V3D&, const Billboard& billboard) {
    billboards[{pool, slot}] = {std::string(billboard.sprite), billboard.offset, billboard.color};
}

} // namespace quellan::test
