/*
 * Implements the connection between two locations: a cubic curve with its costs, its map record
 * and its drawn ribbon. `setUp` fetches the shared end positions, so it has to run before anything
 * that uses the curve. `calc` derives bounds, costs and ribbon from the curve, and `replaceRibbon`
 * swaps the ribbon while keeping what was drawn. The normal ribbon comes and goes with `onShow`
 * and `onHide`, while the highlight is a second copy with a life of its own.
 */
#include "game/world/data/Track.h"

#include <fmt/core.h>

#include <algorithm>
#include <cmath>
#include <utility>

#include "game/world/WorldScene.h"
#include "game/world/ZoomMap.h"
#include "game/world/data/TrackManager.h"
#include "game/world/entities/Location.h"
#include "game/world/terrain/ChunkManager.h"
#include "game/world/terrain/MapData.h"
#include "game/world/terrain/MapFile.h"
#include "support/Records.h"
#include "system/gfx/Renderer.h"
#include "system/gfx/buffer/Injection.h"
#include "system/math/Frustum.h"

namespace quellan {
namespace {

constexpr std::uint32_t KEY_FACTOR = 65535;
constexpr std::uint8_t CONTROL_POINTS = 2;
/// A record that lacks an end becomes a loop at this location.
constexpr int FALLBACK_LOCATION = 1;
/// The heights between which a track is taken to lie when it is culled.
constexpr double LOWEST_GROUND = -3;
constexpr double HIGHEST_GROUND = 8;

std::shared_ptr<const V3D> positionOf(int locationId) {
    const Location* location = Location::find(locationId);
    if (!location) {
        throw FormatError(fmt::format("a track ends at the unknown location {}", locationId));
    }
    return location->posHandle();
}

void withdraw(Injection* injection) {
    if (injection) {
        injection->releaseInjection();
    }
}

} // namespace

// Unsigned arithmetic lets large ids wrap instead of overflowing an int. Ids 3 and 7 give 3 + 7 *
// 65535 = 458748 in either order.
int Track::calcKey(int a, int b) {
    return static_cast<int>(static_cast<std::uint32_t>(std::min(a, b)) +
                            static_cast<std::uint32_t>(std::max(a, b)) * KEY_FACTOR);
}

void Track::setUp() {
    ChunkObject::setUp();
    mPoint0 = positionOf(mOrigin);
    mPoint3 = positionOf(mDestination);
    if (!mHasControlPoints) {
        // Control points at the thirds make the curve straight and evenly paced: between x = 0 and
        // x = 30 they lie at 10 and 20, and t = 0.5 gives 15.
        mPoint1 = lerp(*mPoint0, *mPoint3, 1.0 / 3);
        mPoint2 = lerp(*mPoint0, *mPoint3, 2.0 / 3);
    }

    const TrackManager& tracks = TrackManager::instance();
    setType(tracks.isUserLocation(mOrigin) || tracks.isUserLocation(mDestination) ? TYPE_OWNED : TYPE_NOT_OWNED);

    // Has to come before the track is added to the chunks: until now the bounds are the inside-out
    // default.
    calcSize();
    const auto [minX, minZ, maxX, maxZ] = mBounds;
    ChunkManager::instance().addChunkObject(*this, (minX + maxX) / 2.0, (minZ + maxZ) / 2.0,
                                            std::max(maxX - minX, maxZ - minZ) / 4.0);
}

Ref<Track> Track::readTrack(ByteReader& in) {
    int origin = in.read<std::int32_t>();
    int destination = in.read<std::int32_t>();
    in.read<std::uint8_t>(); // There are always two control points.
    V3D p1 = readMapPosition(in);
    V3D p2 = readMapPosition(in);
    if (origin == 0 || destination == 0) {
        origin = destination = FALLBACK_LOCATION;
        std::swap(p1, p2);
    } else if (origin > destination) {
        // The control points turn with the ends, which keeps the shape: a record from 9 to 4
        // becomes one from 4 to 9 with p2 first.
        std::swap(origin, destination);
        std::swap(p1, p2);
    }
    Ref<Track> track = make<Track>(origin, destination, p1, p2);
    track->read(in);
    return track;
}

void Track::read(ByteReader& in) {
    mCosts = in.read<float>();
    if (!std::isfinite(mCosts) || mCosts < 0) {
        throw FormatError("the costs of a track are out of range");
    }
    replaceRibbon(TrackRibbon::read(in));
}

// The fields go out in the order in which `readTrack` and then `read` take them in, so the three
// have to change together.
void Track::write(ByteWriter& out) const {
    out.write<std::int32_t>(mOrigin);
    out.write<std::int32_t>(mDestination);
    out.write<std::uint8_t>(CONTROL_POINTS);
    mPoint1.write(out);
    mPoint2.write(out);
    out.write<float>(static_cast<float>(calcLength()));
    mRibbon.write(out);
}

Value Track::createObject() const {
    const auto pointValue = [](const V3D& p) { return Value{{"x", p.x}, {"y", p.y}}; };
    return {{"a", mOrigin},
            {"b", mDestination},
            {"dist", mCosts},
            {"bezier", Value::array({pointValue(mPoint1), pointValue(mPoint2)})}};
}

void Track::setType(int type) {
    if (type == mType) {
        return;
    }
    // Set first, because `inject` below picks the pass by it.
    mType = type;
    Location* origin = Location::find(mOrigin);
    Location* destination = Location::find(mDestination);
    if (origin && destination) {
        origin->astarNode().updateConnectionsFlag(destination->astarNode(), type);
    }
    if (shown()) {
        inject();
        ZoomMap::get().updateTrack(*this);
    }
}

V3D Track::getPoint(double t, bool withHeight) const {
    const V3D point = Bezier::bezier3V3D(t, *mPoint0, mPoint1, mPoint2, *mPoint3);
    return withHeight ? MapData::instance().getHeightV3D(point) : point;
}

void Track::calc() {
    // Comes first because the ribbon is built with these bounds. They are widened, not reset, and
    // so still cover the area of an earlier curve.
    calcSize();
    mCosts = calcLength();
    replaceRibbon(TrackRibbon::build(curve(), mBounds, MapData::instance()));
}

void Track::replaceRibbon(TrackRibbon ribbon) {
    // Has to be asked before withdrawing, since the answer comes from the injection itself.
    const bool wasHighlighted = highlight();
    withdraw(mInjection);
    withdraw(mHighlightInjection);
    mRibbon = std::move(ribbon);
    if (shown()) {
        inject();
    }
    // Unlike the normal ribbon, the highlight returns even on a hidden track.
    if (wasHighlighted) {
        injectInto(RibbonPass::HIGHLIGHT, mHighlightInjection);
    }
}

void Track::inject() {
    injectInto(mType == TYPE_OWNED ? RibbonPass::DIGITAL : RibbonPass::PLAIN, mInjection);
}

// Creates the injection on first use and reuses it afterwards; the reference puts it into the
// caller's member. Without a renderer nothing happens, so the member may stay null.
void Track::injectInto(RibbonPass pass, Ref<Injection>& injection) {
    Renderer* renderer = WorldScene::get().ribbonPass(pass);
    if (!renderer) {
        return;
    }
    if (!injection) {
        injection = registerObject(make<Injection>());
    }
    // Set each time, because a change of type moves the ribbon to another pass.
    injection->setBuffers(renderer->vertexBuffer(), renderer->indexBuffer());
    injection->vertexByteArray() = toRecords<float>(recordBytes(mRibbon.vertices));
    injection->indexByteArray() = mRibbon.indices;
    injection->setVertices(static_cast<int>(mRibbon.vertices.size()));
    injection->setTriangles(mRibbon.triangles());
    injection->inject();
}

void Track::redraw() {
    rebuild(REDRAW);
}

void Track::updateGeo() {
    rebuild(UPDATE);
}

// Announces only after `calc`, so that listeners find the new costs, bounds and ribbon. `redraw`
// and `updateGeo` differ in the event alone.
void Track::rebuild(EventType announcement) {
    calc();
    dispatchSimpleXEvent(announcement);
}

bool Track::highlight() const {
    return mHighlightInjection && mHighlightInjection->isInjected();
}

void Track::setHighlight(bool highlight) {
    if (!highlight) {
        withdraw(mHighlightInjection);
    } else if (!this->highlight()) {
        injectInto(RibbonPass::HIGHLIGHT, mHighlightInjection);
    }
    if (shown()) {
        ZoomMap::get().updateTrack(*this);
    }
}

void Track::onShow() {
    inject();
    ZoomMap::get().updateTrack(*this);
    ChunkObject::onShow();
}

void Track::onHide() {
    // Only the normal ribbon goes; a highlight stays until `setHighlight(false)`.
    withdraw(mInjection);
    ZoomMap::get().removeTrack(*this);
    ChunkObject::onHide();
}

bool Track::isFrustumVisible(const Frustum& frustum) const {
    const auto corner = [](double x, double y, double z) { return V3D{x, y, z}; };
    return frustum.sidesContain(corner(mBounds.minX, LOWEST_GROUND, mBounds.minZ),
                                corner(mBounds.maxX, HIGHEST_GROUND, mBounds.maxZ));
}

void Track::onDispose() {
    ZoomMap::get().removeTrack(*this);
    ChunkObject::onDispose();
}

} // namespace quellan
