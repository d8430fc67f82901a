#pragma once

#include <cstdint>
#include <deque>
#include <map>
#include <string>

#include "harness/app/StandinLink.h"
#include "play/survival/Journal.h"
#include "play/survival/Spoiler.h"

namespace quellan::test {

/// The stand-in behind a line that can be made to do its worst.
class HostileLink : public StandinLink {
public:
    /// The shares of answers and events that are hit.
    struct Temper {
        /// Their content is damaged.
        double lies = 0;
        /// They are late and out of order, cut, lost or refused; now and then the server is killed for a while.
        double outages = 0;
        /// They are lost, or the request before them is. The event channel is interrupted now and then.
        double losses = 0;
        /// Each takes up to so many milliseconds of the client's time, on the way there and back.
        int lateness = 0;
    };

    HostileLink(const standin::Options& options, Dice& dice, Spoiler& spoiler, Journal& journal)
        : StandinLink(options), mDice(dice), mSpoiler(spoiler), mJournal(journal) {}

    void setTemper(Temper temper) { mTemper = temper; }
    /// Ends all mischief, and starts the server if it is down.
    void calmDown();
    /// Does what needs no request: replays an old event, cuts the channel, kills or starts the server.
    void stir();

    platform::TransferId send(platform::HttpRequest request, platform::HttpListener listener) override;
    void poll() override;

protected:
    std::uint32_t latencyOf(const Request& request) override;
    std::uint32_t wayThereOf(const Request& request, std::uint32_t latency) override;
    platform::HttpResponse pass(const Request& request) override;
    void relay(const std::string& frame) override;

private:
    bool strikes(double share, const std::string& kind);
    Value spoiled(Value envelope, const std::string& kind);
    platform::HttpResponse lose(const Request& request);
    platform::HttpResponse breakDown(const Request& request);
    void interruptChannel();
    void relayInTime(const std::string& frame);
    void replayEvent();
    void setDown(bool down);

    Dice& mDice;
    Spoiler& mSpoiler;
    Journal& mJournal;
    Temper mTemper;
    bool mDown = false;
    /// The event channel is dead, and neither side has noticed yet.
    bool mChannelIsDead = false;
    struct LateEvent {
        std::int64_t due;
        int connection;
        std::string frame;
    };
    std::deque<LateEvent> mLateEvents;
    /// How often each path and event has come by.
    std::map<std::string, int> mSeen;
    /// The newest of each number.
    std::map<int, Value> mEvents;
};

} // namespace quellan::test
