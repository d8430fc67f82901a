/*
 * Turns the done fraction of a transporter's leg into its position, orientation and light.
 * `follow` finds the track and stores the fraction; `place` then converts it to the track's
 * parameter and builds the frame there, step by step: heading, ground normal, traffic, swerve, and
 * for later eras bank and height. Each `place` needs a fresh `follow` before it, because it
 * overwrites the stored fraction, and a second call would flip a reversed leg back. The swerve's
 * progress is kept in members from one frame to the next.
 */
#include "game/world/entities/TransporterMotion.h"

#include <algorithm>
#include <cmath>
#include <numbers>
#include <utility>
#include <vector>

#include "game/world/data/TrackManager.h"
#include "game/world/entities/Transporter.h"
#include "game/world/terrain/MapData.h"
#include "system/clock/ClockManager.h"
#include "system/utils/Utils.h"

namespace quellan {
namespace {

// Distances along a track are in its costs; all others in world units.
constexpr double HEADING_LOOK_AHEAD = 0.2;
constexpr double BEND_LOOK_AHEAD = 2;
constexpr double LIGHTS_OFF_NEAR_ENDS = 1.5;
constexpr double GROUND_CLEARANCE = 0.01;

constexpr double TRAFFIC_RANGE = 3;
/// Transporters this close to either end of the track, as a fraction of it, are no traffic.
constexpr double TRAFFIC_MARGIN = 0.05;
/// Of a larger crowd a sample is watched, or the work would grow with its square. Somebody is always near there.
constexpr int MAX_WATCHED = 32;

constexpr double SWERVE_PER_SECOND = 0.5;
constexpr std::uint32_t SWERVE_HOLD_MS = 500;
constexpr double SWERVE_WIDTH = 0.2;
constexpr double PULL_OUT_DEGREES = 20;
constexpr double PULL_BACK_DEGREES = -10;

// At speed 1, a bend 10 degrees off the heading rolls by 1350 * (1 - cos 10°), about 20.5 degrees;
// 15 degrees off already reaches the cap.
constexpr double ROLL_DEGREES_PER_SPEED_AND_BEND = 15 * 90;
constexpr double MAX_ROLL_DEGREES = 45;

constexpr double BOB_RADIANS_PER_MS = 0.005;
constexpr double BOB_PHASE_RANGE = 100;
constexpr double BOB_AMPLITUDE = 0.01;
// Shifts the bob to between -0.005 and 0.015, so that with GROUND_CLEARANCE it stays above level
// ground.
constexpr double BOB_MEAN = 0.005;

constexpr double COSTS_PER_FLIGHT_HEIGHT = 5;
constexpr double MAX_FLIGHT_HEIGHT = 1;
/// The two directions fly at different heights.
constexpr double REVERSED_FLIGHT_FACTOR = 0.8;

V3D levelDirection(const V3D& v) {
    return V3D{v.x, 0, v.z}.normalized();
}

bool isTraffic(const Transporter& other) {
    return other.phase() < TransporterMotion::FLIGHT_ERA && other.posOnTrack() > TRAFFIC_MARGIN &&
           other.posOnTrack() < 1 - TRAFFIC_MARGIN;
}

/// Picked once a frame for all who are on the track.
const std::vector<Weak<Transporter>>& trafficOn(Track& track) {
    Track::Traffic& traffic = track.traffic();
    if (std::exchange(traffic.pickedAt, Utils::timer()) != Utils::timer()) {
        const auto drives = [](const Weak<Transporter>& other) { return other && isTraffic(*other); };
        // Rounds up, so that at most MAX_WATCHED are kept: 32 drivers give stride 1 and all 32, 33
        // give stride 2 and 17, 100 give stride 4 and 25.
        const auto stride = 1 + (std::ranges::count_if(track.transporter(), drives) - 1) / MAX_WATCHED;
        traffic.watched.clear();
        traffic.watched.reserve(MAX_WATCHED);
        for (int driver = 0; const Weak<Transporter>& other : track.transporter()) {
            // The counter moves on only for those that drive, so the stride skips drivers and not
            // list entries.
            if (drives(other) && driver++ % stride == 0) {
                traffic.watched.push_back(other);
            }
        }
    }
    return traffic.watched;
}

} // namespace

TransporterMotion::TransporterMotion() : mBobPhase(Utils::random() * BOB_PHASE_RANGE) {}

Track* TransporterMotion::follow(Transporter& transporter, double fraction) {
    // Without a track the lookup is repeated at every call, so one that is built during the leg is
    // still found.
    if (!mTrack || mOrigin != transporter.origin() || mDestination != transporter.destination()) {
        mOrigin = transporter.origin();
        mDestination = transporter.destination();
        // A track's parameter grows from the lower id to the higher one, so a leg from 7 to 3 runs
        // backwards.
        mReversed = mOrigin > mDestination;
        if (Track* track = TrackManager::instance().getTrack(mOrigin, mDestination); track != mTrack) {
            // Must come before the assignment, since it takes the transporter off the list of
            // whatever `mTrack` still points to.
            leaveTrack(transporter);
            mTrack = track;
            if (track) {
                const double done = Utils::fSat(fraction);
                track->addTransporter(&transporter);
                transporter.base().pos = track->getPoint(mReversed ? 1 - done : done);
            }
        }
    }
    if (mTrack) {
        mPosOnTrack = fraction;
    }
    return mTrack;
}

void TransporterMotion::leaveTrack(Transporter& transporter) {
    // Clearing the member first makes a second call do nothing.
    if (Track* track = std::exchange(mTrack, nullptr)) {
        track->removeTransporter(&transporter);
    }
}

void TransporterMotion::place(Transporter& transporter, double speed) {
    const bool flies = transporter.phase() >= FLIGHT_ERA;
    // From here on the member is the track's parameter: 0.25 of a reversed leg becomes 0.75.
    mPosOnTrack = mReversed ? 1 - mPosOnTrack : mPosOnTrack;

    Base3D& frame = transporter.base();
    frame.pos = mTrack->getPoint(mPosOnTrack);
    // A track without length gives no heading, and leaves the last one.
    if (const V3D heading = aheadBy(HEADING_LOOK_AHEAD, frame).normalized(); heading.isFinite()) {
        frame.fw = heading;
    }
    frame.up = flies ? V3D::Y_AXIS : MapData::instance().getNormal(frame.pos.x, frame.pos.z);
    frame.repair();

    // Runs before the clearance and the swerve move the frame, and sets `mOvertaking` for the
    // swerve below. Flying transporters skip it, so they start no new swerve.
    const bool blocked = !flies && watchTraffic(frame);
    frame.pos += frame.up * GROUND_CLEARANCE;
    swerve(frame);
    if (transporter.phase() >= HOVER_ERA) {
        bank(frame, speed);
        frame.pos.y += heightAboveTrack(flies);
    }

    // On a track of 10 costs the light is on between 0.15 and 0.85; on one of 3 costs or less the
    // margins meet and it stays off.
    const double margin = LIGHTS_OFF_NEAR_ENDS / mTrack->costs();
    mLightOn = mPosOnTrack > margin && mPosOnTrack < 1 - margin && !blocked;
}

V3D TransporterMotion::aheadBy(double costs, const Base3D& frame) const {
    // Dividing by the track's costs turns a distance into a step of the parameter: 2 costs on a
    // track of 10 are 0.2.
    return mTrack->getPoint(mPosOnTrack + (mReversed ? -costs : costs) / mTrack->costs()) - frame.pos;
}

// The transporter itself is in the list too, but is neither ahead of itself nor oncoming.
bool TransporterMotion::watchTraffic(const Base3D& frame) {
    bool blocked = false;
    for (const Transporter* other : trafficOn(*mTrack)) {
        if (!other) {
            continue;
        }
        const V3D offset = other->pos() - frame.pos;
        if (offset.sqrLength() >= TRAFFIC_RANGE * TRAFFIC_RANGE) {
            continue;
        }
        blocked |= dot(offset, frame.fw) > 0;
        // Opposed headings are enough: one that has just passed still counts while it is in range,
        // and prolongs the swerve.
        if (dot(frame.fw, other->base().fw) < 0) {
            mOvertaking = true;
            mLastOncomingTime = Utils::timer();
            break;
        }
    }
    return blocked;
}

void TransporterMotion::swerve(Base3D& frame) {
    if (!mOvertaking && mOvertakePhase == 0) {
        return;
    }
    const double step = SWERVE_PER_SECOND * ClockManager::instance().delta();
    // A full swerve takes 2 seconds each way. One that ends early returns from the phase it has
    // reached, without a jump sideways.
    mOvertakePhase = Utils::fSat(mOvertakePhase + (mOvertaking ? step : -step));
    mOvertaking = mOvertaking && Utils::timer() - mLastOncomingTime <= SWERVE_HOLD_MS;

    // The sine turns the nose most at half phase and not at all at 0 and 1, where the transporter
    // drives parallel to the track. At phase 0.5 it points 20 degrees out, or 10 degrees the other
    // way while pulling back.
    frame.rotateUp(std::sin(std::numbers::pi * mOvertakePhase) * (mOvertaking ? PULL_OUT_DEGREES : PULL_BACK_DEGREES));
    frame.pos += frame.ri * (mOvertakePhase * SWERVE_WIDTH);
}

void TransporterMotion::bank(Base3D& frame, double speed) const {
    const V3D bend = levelDirection(aheadBy(BEND_LOOK_AHEAD, frame));
    const double side = dot(bend, frame.ri) > 0 ? -1 : 1;
    const double roll = ROLL_DEGREES_PER_SPEED_AND_BEND * speed * (1 - dot(levelDirection(frame.fw), bend)) * side;
    // Without a level direction the roll is NaN, and rotating by it would spoil the whole frame.
    if (!std::isnan(roll)) {
        frame.rotateFw(Utils::fClamp(roll, -MAX_ROLL_DEGREES, MAX_ROLL_DEGREES));
    }
}

double TransporterMotion::heightAboveTrack(bool flies) const {
    const double bob = std::sin(Utils::timer() * BOB_RADIANS_PER_MS + mBobPhase) * BOB_AMPLITUDE + BOB_MEAN;
    if (!flies) {
        return bob;
    }
    const double towardsMiddle = 1 - 2 * std::abs(0.5 - mPosOnTrack);
    // Climbs from 0 at both ends. On 10 costs the cap holds from 0.25 to 0.75 of the track; on 3
    // costs the middle reaches only 0.6.
    const double arc = std::min(towardsMiddle * mTrack->costs() / COSTS_PER_FLIGHT_HEIGHT, MAX_FLIGHT_HEIGHT);
    return (bob + arc) * (mReversed ? REVERSED_FLIGHT_FACTOR : 1);
}

} // namespace quellan
