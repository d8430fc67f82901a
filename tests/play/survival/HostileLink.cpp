#include "play/survival/HostileLink.h"

#include <fmt/core.h>

#include <algorithm>
#include <cmath>
#include <cstdint>
#include <string>
#include <utility>

#include "platform/Clock.h"

namespace quellan::test {

using platform::HttpResponse;
using Outcome = HttpResponse::Outcome;

namespace {

constexpr int LONGEST_DELAY_MS = 12'000;
constexpr int LONGEST_LATENCY_MS = 3'000;
/// So many more answers are merely late than are hit in any other way.
constexpr double LATE_ANSWERS_PER_OUTAGE = 3;
/// Longer than the client waits.
constexpr std::uint32_t SILENCE_MS = 60'000;
// With losses at 0.2, one request in a hundred (0.2 * 0.05) meets silence.
constexpr double SILENCES_PER_LOSS = 0.05;
constexpr int MOST_DAMAGES = 3;
/// From so many on, a path or an event is hit ever less, or the most frequent would take all the blows.
constexpr double COMMON = 30;

HttpResponse noAnswer() {
    return {.outcome = Outcome::Failed, .status = 0, .error = "no connection"};
}

std::int64_t now() {
    return platform::Clock::current().milliseconds();
}

std::string eventName(const Value& frame) {
    return fmt::format("event{}", frame["ev"].toInt());
}

} // namespace

void HostileLink::calmDown() {
    mTemper = {};
    setDown(false);
    // A dead channel must be cut, not just marked alive, or the client would go on with a
    // connection that has missed events. Events already queued are kept and still come when due.
    if (mChannelIsDead) {
        interruptChannel();
    }
}

void HostileLink::stir() {
    // One call does at most one of these, and a later chance is drawn only if the earlier ones
    // failed. A lasting state has its own odds of ending: 0.3 a call for a dead channel, 0.1 for a
    // server that is down, whatever the temper says.
    if (mDice.chance(mChannelIsDead ? 0.3 : mTemper.losses / 2)) {
        interruptChannel();
    } else if (mDice.chance(mDown ? 0.1 : mTemper.outages / 30)) {
        setDown(!mDown);
    } else if (mDice.chance(mTemper.outages / 15)) {
        mJournal.note("the channel is cut");
        dropSocket();
    } else if (mDice.chance(mTemper.lies / 2) && !mEvents.empty()) {
        replayEvent();
    }
}

void HostileLink::interruptChannel() {
    // A live channel is cut or falls silent with even odds. A silent one can only be cut, which
    // ends the silence, so calmDown can rely on this branch.
    if (mChannelIsDead || mDice.chance(0.5)) {
        mJournal.note("the channel is cut");
        mChannelIsDead = false;
        dropSocket();
    } else {
        mJournal.note("the channel falls silent");
        mChannelIsDead = true;
    }
}

void HostileLink::setDown(bool down) {
    // Asking for the present state changes nothing, so calmDown neither restarts a running server
    // nor writes to the journal.
    if (std::exchange(mDown, down) == down) {
        return;
    }
    mJournal.note(down ? "the server is killed" : "the server is started");
    // Comes before the socket is dropped, so that a client which reconnects at once is turned
    // away.
    refuseSockets(down);
    down ? dropSocket() : restart();
}

// Goes straight to the base class, past the dead channel and the queue of late events, and is not
// counted in mSeen.
void HostileLink::replayEvent() {
    Value frame = mDice.oneOf(mEvents).second;
    if (mDice.chance(0.4)) {
        // The content of one event then arrives under the number of another. CLOSING_SOCKET is not
        // used for this; a value-initialised number takes its place.
        const SocketEvent other{mDice.oneOf(enumRows<SocketEvent>()).value};
        frame.set("ev", other == SocketEvent::CLOSING_SOCKET ? SocketEvent{} : other);
    }
    mJournal.note(fmt::format("out of the blue: {:.100}", frame.toJson()));
    StandinLink::relay(spoiled(frame, eventName(frame)).toJson());
}

platform::TransferId HostileLink::send(platform::HttpRequest request, platform::HttpListener listener) {
    // Sent first, so that the last entry of requests() is this request.
    const platform::TransferId id = StandinLink::send(std::move(request), std::move(listener));
    if (mDice.chance(mTemper.outages)) {
        mJournal.note(requests().back().path + " is late");
        delay(requests().back().path, mDice.below(LONGEST_DELAY_MS));
    }
    return id;
}

std::uint32_t HostileLink::latencyOf(const Request& request) {
    // Drawn before the lateness is looked at, so silence can also strike when each answer is given
    // a latency anyway.
    if (mDice.chance(mTemper.losses * SILENCES_PER_LOSS)) {
        mJournal.note(request.path + " is met with silence");
        return SILENCE_MS;
    }
    if (mTemper.lateness > 0) {
        return mDice.below(mTemper.lateness);
    }
    if (mTemper.outages == 0 || !mDice.chance(mTemper.outages * LATE_ANSWERS_PER_OUTAGE)) {
        return 0;
    }
    mJournal.note("the answer to " + request.path + " is late");
    return mDice.below(LONGEST_LATENCY_MS);
}

std::uint32_t HostileLink::wayThereOf(const Request&, std::uint32_t latency) {
    // A part of the whole latency, from nothing up to all of it: of 400 ms, 0 to 400 pass before
    // the server is reached. The + 1 keeps the bound above zero when the latency is 0.
    return mTemper.lateness > 0 ? mDice.below(latency + 1) : 0;
}

bool HostileLink::strikes(double share, const std::string& kind) {
    // The full share holds up to the 30th time. At 120 it is halved, as sqrt(30 / 120) is 0.5, and
    // at 3000 it is down to a tenth.
    return mDice.chance(share * std::min(1.0, std::sqrt(COMMON / mSeen[kind])));
}

Value HostileLink::spoiled(Value envelope, const std::string& kind) {
    mJournal.reach("answers and events spoiled", kind);
    // Counts down to 0 inclusive, so a draw of 0, 1 or 2 gives one, two or three damages. They go
    // into the error or the data, while the envelope around it stays whole.
    for (int left = mDice.below(MOST_DAMAGES); left >= 0; --left) {
        mJournal.note("spoiled: " + mSpoiler.spoil(envelope.edit(envelope.has("error") ? "error" : "data"), kind));
    }
    return envelope;
}

HttpResponse HostileLink::pass(const Request& request) {
    if (mDown) {
        return noAnswer();
    }
    ++mSeen[request.path];
    mJournal.reach("paths", request.path);
    // Losses are drawn at their plain share, without the thinning that strikes applies to busy
    // paths.
    if (mDice.chance(mTemper.losses)) {
        return lose(request);
    }
    if (strikes(mTemper.outages, request.path)) {
        return breakDown(request);
    }
    HttpResponse response = StandinLink::pass(request);
    if (strikes(mTemper.lies, request.path)) {
        response.body = spoiled(*Value::parse(response.body), request.path).toJson();
    }
    return response;
}

HttpResponse HostileLink::lose(const Request& request) {
    HttpResponse failure = noAnswer();
    if (mDice.chance(0.6)) {
        mJournal.note("the answer to " + request.path + " is lost");
        // The server does act on the request, so a client that repeats it asks for the same thing
        // twice. This is 60 % of the losses; 12 % are reported as unsent, and 28 % vanish without
        // that mark.
        StandinLink::pass(request);
    } else {
        failure.unsent = mDice.chance(0.3);
        mJournal.note(request.path + (failure.unsent ? " cannot be sent" : " is lost on its way"));
    }
    return failure;
}

HttpResponse HostileLink::breakDown(const Request& request) {
    // The server may well have acted on it.
    const std::string body = mDice.chance(0.5) ? StandinLink::pass(request).body : R"({"data":true})";
    // Cut in the middle of the JSON: the 13 characters of {"data":true} leave {"data.
    const std::string half = body.substr(0, body.size() / 2);
    const Value refusal = {{"error", {{"code", mDice.oneOf(enumRows<Errors>()).value}}}};
    const HttpResponse failures[] = {
        noAnswer(),
        {.outcome = Outcome::Incomplete, .body = half},
        {.outcome = Outcome::Refused, .status = 0, .error = "too large"},
        {.body = half},
        {.body = ""},
        {.status = 502, .body = "<html>Bad Gateway</html>"},
        {.body = refusal.toJson()},
        {.status = 500, .body = refusal.toJson()},
    };
    const HttpResponse& failure = mDice.oneOf(failures);
    mJournal.note(fmt::format("{} fails: {} {:.40}", request.path, failure.error, failure.body));
    return failure;
}

void HostileLink::poll() {
    const auto isLost = [this](const LateEvent& event) { return event.connection != connection(); };
    // Due times never fall along the queue, so looking at the front is enough. Events of an
    // earlier connection are thrown away without waiting for their time.
    while (!mLateEvents.empty() && (isLost(mLateEvents.front()) || mLateEvents.front().due <= now())) {
        const LateEvent event = std::move(mLateEvents.front());
        mLateEvents.pop_front();
        if (!isLost(event)) {
            StandinLink::relay(event.frame);
        }
    }
    StandinLink::poll();
}

/// Unlike answers, events cannot overtake each other.
void HostileLink::relayInTime(const std::string& frame) {
    // An empty queue is needed too: after calmDown the lateness is 0, yet a new event must still
    // line up behind those that wait.
    if (mTemper.lateness == 0 && mLateEvents.empty()) {
        return StandinLink::relay(frame);
    }
    const std::int64_t earliest = now() + mDice.below(mTemper.lateness / 2 + 1);
    // No event is due before its predecessor: if the last is due at 1000 and this one would be at
    // 900, it gets 1000 as well.
    mLateEvents.push_back(
        {mLateEvents.empty() ? earliest : std::max(earliest, mLateEvents.back().due), connection(), frame});
}

void HostileLink::relay(const std::string& frame) {
    if (mChannelIsDead) {
        return;
    }
    const Value event = *Value::parse(frame);
    const std::string kind = eventName(event);
    ++mSeen[kind];
    // Remembered before any harm is done, so replayEvent can bring up an event that the client
    // never received.
    mEvents[event["ev"].toInt()] = event;
    if (strikes(mTemper.outages, kind)) {
        mJournal.note(kind + " is cut or lost");
        if (mDice.chance(0.5)) {
            // The rest is shorter than the frame by at least one character, and may be empty.
            StandinLink::relay(frame.substr(0, mDice.below(frame.size())));
        }
    } else {
        relayInTime(strikes(mTemper.lies, kind) ? spoiled(event, kind).toJson() : frame);
    }
}

} // namespace quellan::test
