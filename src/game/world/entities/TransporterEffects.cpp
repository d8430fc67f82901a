#include "game/world/entities/TransporterEffects.h"

#include <cmath>
#include <utility>

#include "game/data/TransporterLook.h"
#include "game/world/WorldScene.h"
#include "game/world/ZoomMap.h"
#include "game/world/data/Track.h"
#include "game/world/entities/Transporter.h"
#include "system/gfx/RenderManager.h"
#include "system/gfx/RenderObject.h"
#include "system/math/MathUtil.h"
#include "system/utils/Utils.h"

namespace quellan {
namespace {

constexpr int FIRST_DUSTLESS_ERA = 4;
constexpr std::uint32_t DUST_COLOR = 0xFFE1A77E;
constexpr std::uint32_t SMOKE_COLOR = 0xFF000000;

constexpr double ZOOM_ICON_SIZE = 2;
constexpr double SHADOW_HALF_SIZE = 0.2;
constexpr double BEAM_AHEAD = 1.9;
constexpr double BEAM_HALF_SIZE = 2;
constexpr double MAX_BLINK_OFFSET_MS = 1000;

/// The point on the vehicle's middle plane beside which the light sits.
V3D centreOf(const TransporterFlare& flare, const Base3D& frame) {
    return frame.pos + frame.up * flare.up + frame.fw * flare.fw;
}

void addFlare(const TransporterFlare& flare, const Base3D& frame, const V3D& facing) {
    WorldScene::get().addFlare(centreOf(flare, frame) + frame.ri * flare.ri, facing, flare.size);
}

void drawHeadlights(const Transporter& transporter) {
    const Base3D& frame = transporter.base();
    const V3D back = -frame.fw;
    for (const TransporterFlare& flare : transporter.settings().flares) {
        addFlare(flare, frame, back);
    }
    const V3D beam = frame.pos + frame.fw * BEAM_AHEAD;
    const double degrees = 90 + MathUtil::DEG(std::atan2(back.z, back.x));
    WorldScene::get().dynamicLight(beam.x, beam.z, BEAM_HALF_SIZE, degrees);
}

} // namespace

TransporterEffects::TransporterEffects()
    : mZoomSlot(ZoomMap::NO_SLOT), mBlinkTimerOffset(roundToInt(Utils::random() * MAX_BLINK_OFFSET_MS)) {}

void TransporterEffects::updateTrail(const Transporter& transporter) {
    const bool smokes = transporter.condition() < SMOKE_CONDITION;
    if (!transporter.valid() || (!smokes && transporter.phase() >= FIRST_DUSTLESS_ERA)) {
        BaseObject::kill(mTrail);
        return;
    }
    if (!mTrail || !mTrail->valid()) {
        mTrail = WorldScene::get().addTrail(transporter.baseHandle());
    }
    if (mTrail) {
        WorldScene::get().setTrailColor(*mTrail, smokes ? SMOKE_COLOR : DUST_COLOR);
        setTrailVisible(transporter.visible());
    }
}

void TransporterEffects::setTrailVisible(bool visible) {
    if (mTrail) {
        mTrail->setVisible(visible);
    }
}

void TransporterEffects::updateZoomIcon(const Track& track, double posOnTrack, std::string_view icon) {
    if (!WorldScene::get().zoomMode()) {
        return;
    }
    // Taken on first use: the transporter may be older than the map.
    if (mZoomSlot == ZoomMap::NO_SLOT) {
        mZoomSlot = ZoomMap::get().free(BillboardPool::TRANSPORTER);
    }
    if (mZoomSlot != ZoomMap::NO_SLOT) {
        ZoomMap::get().setBillboard(BillboardPool::TRANSPORTER, mZoomSlot, lerp(track.end(), track.start(), posOnTrack),
                                    {.sprite = icon, .width = ZOOM_ICON_SIZE});
    }
}

void TransporterEffects::draw(const Transporter& transporter) const {
    const Frustum* view = WorldScene::get().frustum();
    if (view && !transporter.isFrustumVisible(*view)) {
        return;
    }
    if (transporter.phase() >= TransporterMotion::FLIGHT_ERA) {
        drawBlinkingLights(transporter);
        return;
    }
    WorldScene::get().dynamicShadow(transporter.pos().x, transporter.pos().z, SHADOW_HALF_SIZE);
    if (transporter.lightOn()) {
        drawHeadlights(transporter);
    }
}

// These face the camera, and so shine at full strength from every side.
void TransporterEffects::drawBlinkingLights(const Transporter& transporter) const {
    const std::int64_t time = Utils::timer() + mBlinkTimerOffset;
    const bool rear = time % BLINK_DELAY < BLINK_DURATION;
    const bool front = (time + BLINK_BACK_OFFSET) % BLINK_DELAY < BLINK_DURATION;
    const Base3D& frame = transporter.base();
    for (const TransporterFlare& flare : transporter.settings().flares) {
        if (flare.isFront() ? front : rear) {
            addFlare(flare, frame, (centreOf(flare, frame) - RenderManager::instance().cameraPos()).normalized());
        }
    }
}

void TransporterEffects::release() {
    BaseObject::kill(mTrail);
    removeZoomIcon();
}

void TransporterEffects::removeZoomIcon() {
    if (mZoomSlot != ZoomMap::NO_SLOT) {
        ZoomMap::get().removeBillboard(BillboardPool::TRANSPORTER, std::exchange(mZoomSlot, ZoomMap::NO_SLOT));
    }
}

} // namespace quellan
