#include "game/effects/zoom/ZoomPools.h"

#include "game/effects/zoom/ConnectionRenderer.h"
#include "game/effects/zoom/ZoomGroundRenderer.h"
#include "game/effects/zoom/ZoomLocationRenderer.h"
#include "game/effects/zoom/ZoomTransporterRenderer.h"

namespace quellan {
namespace {

enum class IfMissing { MAKE, SKIP };

template <class Pool>
BillboardRenderer* reach(IfMissing ifMissing) {
    return ifMissing == IfMissing::MAKE ? &Pool::instance() : Pool::existing();
}

BillboardRenderer* rendererOf(BillboardPool pool, IfMissing ifMissing) {
    switch (pool) {
        case BillboardPool::GROUND:
            return reach<ZoomGroundRenderer>(ifMissing);
        case BillboardPool::LOCATION:
            return reach<ZoomLocationRenderer>(ifMissing);
        case BillboardPool::TRANSPORTER:
            break;
    }
    return reach<ZoomTransporterRenderer>(ifMissing);
}

} // namespace

int ZoomPools::free(BillboardPool pool) {
    return rendererOf(pool, IfMissing::MAKE)->free();
}

void ZoomPools::setBillboard(BillboardPool pool, int slot, const V3D& anchor, const Billboard& billboard) {
    rendererOf(pool, IfMissing::MAKE)->setBillboard(slot, anchor, billboard);
}

void ZoomPools::removeBillboard(BillboardPool pool, int slot) {
    if (BillboardRenderer* renderer = rendererOf(pool, IfMissing::SKIP)) {
        renderer->removeBillboard(slot);
    }
}

void ZoomPools::updateTrack(Track& track) {
    ConnectionRenderer::instance().updateTrack(track);
}

void ZoomPools::removeTrack(Track& track) {
    if (ConnectionRenderer* connections = ConnectionRenderer::existing()) {
        connections->removeTrack(track);
    }
}

} // namespace quellan
