#pragma once

#include <cstdint>
#include <memory>
#include <optional>
#include <vector>

#include "game/world/data/TrackRibbon.h"
#include "game/world/terrain/ChunkObject.h"
#include "system/basic/SafeList.h"
#include "system/utils/IReadWrite.h"

namespace quellan {

class Injection;
class Transporter;
enum class RibbonPass;

/// The connection between two locations along which transporters travel: a curve whose ends follow the locations'
/// positions, its costs, and a ribbon that lies in a pass's shared buffers while the track is shown.
class Track : public ChunkObject, public IReadWrite {
public:
    /// The types are also the flags of the route search. A track is owned once the player has connected either end.
    static constexpr int TYPE_OWNED = 1;
    static constexpr int TYPE_NOT_OWNED = 2;

    static constexpr EventType UPDATE = "TrackUpdateEvent";
    static constexpr EventType REDRAW = "TrackRedrawEvent";

    /// The same for both orders.
    static int calcKey(int a, int b);
    /// Reads a record of the map file and turns the track so that its origin has the lower id. Throws `FormatError`.
    static Ref<Track> readTrack(ByteReader& in);

    /// Both locations have to be registered, or `make` throws `FormatError`. Without control points it runs straight.
    Track(int origin, int destination) : mOrigin(origin), mDestination(destination) {}
    Track(int origin, int destination, const V3D& p1, const V3D& p2)
        : mOrigin(origin), mDestination(destination), mPoint1(p1), mPoint2(p2), mHasControlPoints(true) {}

    /// Reads what follows the control points, but writes the whole record, with freshly measured costs.
    void read(ByteReader& in) override;
    void write(ByteWriter& out) const override;
    Value createObject() const;

    int getKey() const { return calcKey(mOrigin, mDestination); }
    int origin() const { return mOrigin; }
    void setOrigin(int id) { mOrigin = id; }
    int destination() const { return mDestination; }
    void setDestination(int id) { mDestination = id; }
    int otherEnd(int id) const { return id == mOrigin ? mDestination : mOrigin; }
    /// The travel distance: twice the length of the curve.
    double costs() const { return mCosts; }
    void setCosts(double costs) { mCosts = costs; }
    int type() const { return mType; }
    void setType(int type);

    /// Mind the names: `start` is the destination's position and `end` the origin's.
    const V3D& start() const { return *mPoint3; }
    const V3D& end() const { return *mPoint0; }
    const V3D& point1() const { return mPoint1; }
    const V3D& point2() const { return mPoint2; }
    TrackCurve curve() const { return {*mPoint0, mPoint1, mPoint2, *mPoint3}; }
    /// t runs from 0 at the origin to 1 at the destination, and may go beyond. With height, the point is on the ground.
    V3D getPoint(double t, bool withHeight = true) const;
    M3D getMatrix(double t, double offset = TrackCurve::LOOK_AHEAD) const { return curve().matrix(t, offset); }
    double calcLength() const { return curve().costs(); }

    const GroundBounds& bounds() const { return mBounds; }
    void calcSize() { mBounds = curve().widen(mBounds); }
    const TrackRibbon& ribbon() const { return mRibbon; }
    /// Builds bounds, costs and ribbon from the curve and the height field. Needs no GPU.
    void calc();
    /// Copies the ribbon into the pass of the track's type.
    void inject();
    void redraw();
    void updateGeo() override;

    /// True while the ribbon lies in the highlight pass.
    bool highlight() const;
    void setHighlight(bool highlight);

    void onShow() override;
    void onHide() override;
    bool isFrustumVisible(const Frustum& frustum) const override;

    /// Those that are on the track now, in the order in which they came.
    const SafeList<Weak<Transporter>>& transporter() const { return mTransporters; }
    void addTransporter(Weak<Transporter> transporter) { mTransporters.add(transporter); }
    void removeTransporter(Transporter* transporter) { mTransporters.remove(transporter); }

    /// Those of them that the others have to mind in this frame, which `TransporterMotion` picks.
    struct Traffic {
        std::optional<std::int64_t> pickedAt;
        std::vector<Weak<Transporter>> watched;
    };
    Traffic& traffic() { return mTraffic; }

protected:
    void setUp() override;
    void onDispose() override;

private:
    void injectInto(RibbonPass pass, Ref<Injection>& injection);
    void replaceRibbon(TrackRibbon ribbon);
    void rebuild(EventType announcement);

    int mOrigin;
    int mDestination;
    int mType = -1;
    double mCosts = 1;
    std::shared_ptr<const V3D> mPoint0;
    V3D mPoint1;
    V3D mPoint2;
    std::shared_ptr<const V3D> mPoint3;
    bool mHasControlPoints = false;
    GroundBounds mBounds;
    TrackRibbon mRibbon;
    Ref<Injection> mInjection;
    Ref<Injection> mHighlightInjection;
    SafeList<Weak<Transporter>> mTransporters;
    Traffic mTraffic;
};

} // namespace quellan
