#pragma once

#include <cstdint>

#include "system/basic/Ref.h"

namespace quellan {

class Track;
class Transporter;
struct Base3D;
struct V3D;

/// How a transporter moves between departure and arrival: along its track's curve, swerving past oncoming traffic,
/// banking into bends, and hovering or flying as its era has it. A frame of it allocates nothing.
class TransporterMotion {
public:
    /// The first eras of transporters that hover, and that fly.
    static constexpr int HOVER_ERA = 3;
    static constexpr int FLIGHT_ERA = 6;

    TransporterMotion();

    /// Joins the track of the transporter's leg, of which `fraction` is done, and returns it. Null when there is none.
    Track* follow(Transporter& transporter, double fraction);
    void leaveTrack(Transporter& transporter);
    /// Sets the transporter's frame, after `follow` has found a track. `speed` is the one that the server reports.
    void place(Transporter& transporter, double speed);

    /// The fraction of the leg that is done; after `place`, the track's parameter, which may run the other way.
    double posOnTrack() const { return mPosOnTrack; }
    bool lightOn() const { return mLightOn; }

private:
    /// From the position to the track's point that lies `costs` further on.
    V3D aheadBy(double costs, const Base3D& frame) const;
    /// Notes oncoming traffic, and returns whether anyone is close ahead.
    bool watchTraffic(const Base3D& frame);
    void swerve(Base3D& frame);
    void bank(Base3D& frame, double speed) const;
    double heightAboveTrack(bool flies) const;

    Weak<Track> mTrack;
    /// The leg for which the track was looked up.
    int mOrigin = 0;
    int mDestination = 0;
    /// The leg runs from the track's parameter 1 to its parameter 0.
    bool mReversed = false;
    double mPosOnTrack = 0;

    bool mOvertaking = false;
    /// How far the swerve has gone, from 0 to 1.
    double mOvertakePhase = 0;
    std::int64_t mLastOncomingTime = 0;
    bool mLightOn = false;
    double mBobPhase;
};

} // namespace quellan
