// A flood of messages into an open chat. The time must be linear in their number, and what is held must not grow.

#include <benchmark/benchmark.h>

#include <cstdint>

#include "Allocations.h"
#include "game/chat/ChatManager.h"
#include "harness/app/Game.h"
#include "system/UI/XList.h"

namespace quellan::bench {
namespace {

// Sends the messages through the server's push, as a running game would get them, and draws a
// frame after every hundred.
void chatFlood(benchmark::State& state) {
    constexpr int MESSAGES_PER_FRAME = 100;
    constexpr int ENOUGH_TO_FILL_THE_PANEL = 3000;
    test::Game game({.pixels = false});
    game.playToMap();
    game.tap("uiBtChatButton");
    game.settle();
    const Value message = {
        {"chan", "global"}, {"player", {{"id", 7}, {"name", "Ada"}}}, {"msg", "Who has room for a load of food?"}};
    const auto flood = [&](std::int64_t messages) {
        // Counting from 1 puts a frame after the hundredth message, not before the first; 1000
        // messages make 10 frames.
        for (int sent = 1; sent <= messages; ++sent) {
            game.server.push(SocketEvent::CHAT_MESSAGE, message);
            if (sent % MESSAGES_PER_FRAME == 0) {
                game.frame();
            }
        }
    };
    // The panel is filled before the heap is read, so that its first filling does not count as
    // growth.
    flood(ENOUGH_TO_FILL_THE_PANEL);
    const double before = heapBytes();
    for (auto _ : state) {
        flood(state.range(0));
    }
    // This is the growth over all iterations together, not per flood.
    state.counters["grown"] = heapBytes() - before;
    state.counters["history"] = static_cast<double>(ChatManager::instance().globalChannel().history().size());
    state.counters["rows"] = game.element<XList>("uiChatContainer/uiList").length();
    state.SetItemsProcessed(state.iterations() * state.range(0));
}
// If the time is linear, both sizes show about the same items per second.
BENCHMARK(chatFlood)->Arg(1000)->Arg(10'000)->Unit(benchmark::kMillisecond);

} // namespace
} // namespace quellan::bench
