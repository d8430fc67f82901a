/*
 * Signs events and posts them as JSON, and records uncaught errors as events of their own. Both
 * kinds end in send, which adds the user, session and build to the event, signs the result and
 * hands it to a RESTPost. The session id is made once in the constructor and stays the same for
 * the client's life.
 */
#include "system/dwh/GameAnalyticsClient.h"

#include <fmt/core.h>

#include <cstddef>
#include <exception>
#include <string_view>
#include <utility>

#include "platform/crypto/Digest.h"
#include "platform/crypto/SystemRandom.h"
#include "support/Log.h"
#include "system/dwh/RESTPost.h"

namespace quellan {
namespace {

// Bounds the set of remembered messages. Once it is full, new messages are no longer sent either.
constexpr std::size_t MAX_RECORDED_ERRORS = 100;

} // namespace

GameAnalyticsClient::GameAnalyticsClient(Settings settings)
    : mSettings(std::move(settings)), mSessionId(platform::makeGuid()) {}

void GameAnalyticsClient::addDesignEvent(std::string_view eventId, double value, std::string_view area) {
    send("design", {{"eventId", eventId}, {"value", value}, {"area", area}});
}

void GameAnalyticsClient::onUncaughtError(const std::exception& error) {
    // Stepping aside for a moment reaches whoever was hooked in before.
    mErrorHook.reset();
    Hook<UncaughtErrors>::get().onUncaughtError(error);
    // Hooks in again, since the reset above would otherwise leave later errors unrecorded.
    captureUncaughtErrors();
    // An error that comes back every frame would otherwise open a connection in each.
    if (mRecordedErrors.size() < MAX_RECORDED_ERRORS && mRecordedErrors.insert(error.what()).second) {
        send("error", {{"message", error.what()}});
    }
}

void GameAnalyticsClient::send(std::string_view kind, Value event) {
    if (mDebugMode) {
        // Logged ahead of the address check, so events can be followed even where nothing is sent.
        // The common fields are not in it yet.
        logInfo("Game analytics: {} {}", kind, event.toJson());
    }
    if (mSettings.url.empty()) {
        return;
    }
    event.set("userId", mSettings.userId);
    event.set("sessionId", mSessionId);
    event.set("build", mSettings.build);
    // The signature covers the JSON text of the finished event, which RESTPost serialises again as
    // the body. A field set after this line would make the two differ.
    const Value headers = {{"X-Signature", platform::hmacSha256Hex(mSettings.secretKey, event.toJson())}};
    make<RESTPost>(fmt::format("{}/{}/{}", mSettings.url, mSettings.gameKey, kind), Value(), event, headers)->load();
}

} // namespace quellan
