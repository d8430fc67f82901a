// Whatever a server sends: the input is the answer to every account and profile request, a pushed frame, and the
// bytes on an open WebSocket.

#include <cstddef>
#include <cstdint>
#include <cstdlib>
#include <deque>
#include <exception>
#include <string>
#include <string_view>
#include <vector>

#include "fuzz/Fuzz.h"
#include "game/manager/ServerEventManager.h"
#include "game/manager/StateManager.h"
#include "game/manager/VCardManager.h"
#include "game/profile/ProfileManager.h"
#include "harness/FakeClock.h"
#include "harness/FakeServer.h"
#include "platform/net/WebSocketFraming.h"
#include "system/basic/UncaughtErrors.h"

namespace quellan::test {
namespace {

// Turns an error that is reported to the hook, and so would not end the run, into an abort that
// the fuzzer notices. The hook is a member, so it lasts as long as the object.
struct AbortOnError : UncaughtErrors {
    void onUncaughtError(const std::exception&) override { std::abort(); }
    Hook<UncaughtErrors> hook{*this};
};

void feedClient(const std::string& input) {
    // Declared first and so destroyed last: errors are still caught while the server and the clock
    // are taken down.
    const AbortOnError errors;
    FakeClock clock;
    FakeServer server;
    // The same body answers every request handled here, so each reader also meets data meant for
    // another. The lambda refers to input, which outlives the server.
    server.respondToOthers([&](const FakeServer::Request&) { return platform::HttpResponse{.body = input}; });

    ServerEventManager::instance().startTask();
    ProfileManager::instance().login("name", "password");
    ProfileManager::instance().loginVesk("token", true);
    ProfileManager::instance().updateData();
    StateManager::instance().init();
    VCardManager::instance().getPlayerData(1);
    VCardManager::instance().getGuildData(1);
    server.settle();
    server.pushFrame({platform::WebSocketReport::Kind::Text, input});
    clock.frame(1001);
    server.settle();
    // Runs while the error hook, the clock and the server still exist, as they are destroyed only
    // when the function returns.
    shutDownObjects();
}

void feedFraming(const std::string& input) {
    std::deque<platform::WebSocketReport> reports;
    // Taking the first argument from the input's size lets it vary between inputs, yet keeps each
    // run repeatable.
    platform::WebSocketFraming framing(input.size(), reports);
    framing.receive(input);
    std::string output;
    framing.takeOutput(output);
}

} // namespace

std::vector<Bytes> fuzzSeeds() {
    std::vector<Bytes> seeds;
    // The last seed is raw WebSocket frames: the unfinished text "he", a ping in between, "llo" to
    // complete the message, and a close with code 1000. A seed must not contain a zero byte, since
    // a string_view made from a literal ends there.
    for (const std::string_view seed : {
             // NOLINTNEXTLINE(bugprone-suspicious-missing-comma): one seed on two lines.
             R"({"ev":22,"data":{"id":7,"resources":[{"id":1,"value":9e9}],"locations":[3],"plusAccount":60,)"
             R"("equipped":{"slots":[{"item":1}]},"attMods":[{"typeId":1,"mod":{"add":1}}],"clientSettings":{"a":1}}})",
             R"({"ev":16,"data":{"era":7,"startTime":-7000000,"endgame":true,"nextScoreTick":-1,"balancing":{}}})",
             R"({"data":{"token":"t","user":{"token":"t","id":1},"friends":[{"playerId":5,"onServer":true}]}})",
             R"({"ev":5,"data":[{"id":1,"typeId":4,"value":2147483648,"onlineTime":-600}]})",
             R"({"error":{"code":33}})",
             "\x01\x02he\x89\x01p\x80\x03llo\x88\x02\x03\xE8",
         }) {
        seeds.emplace_back(seed.begin(), seed.end());
    }
    return seeds;
}

} // namespace quellan::test

extern "C" int LLVMFuzzerTestOneInput(const std::uint8_t* data, std::size_t size) {
    const std::string input(data, data + size);
    quellan::test::feedClient(input);
    quellan::test::feedFraming(input);
    return 0;
}
