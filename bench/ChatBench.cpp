// A flood of messages into an open chat. The time must be linear in their number, and what is held must not grow.

#include <benchmark/benchmark.h>

#include "game/chat/ChatManager.h"
#include "harness/app/Game.h"
#include "system/UI/XList.h"

namespace quellan::bench {
namespace {

void chatFlood(benchmark::State& state) {
    constexpr int MESSAGES_PER_FRAME = 100;
    test::Game game({.pixels = false});
    game.playToMap();
    game.tap("uiBtChatButton");
    game.settle();
    const Value message = {
        {"chan", "global"}, {"player", {{"id", 7}, {"name", "Ada"}}}, {"msg", "Who has room for a load of food?"}};
    for (auto _ : state) {
        for (int sent = 1; sent <= state.range(0); ++sent) {
            game.server.push(SocketEvent::CHAT_MESSAGE, message);
            if (sent % MESSAGES_PER_FRAME == 0) {
                game.frame();
            }
        }
    }
    state.counters["history"] = static_cast<double>(ChatManager::instance().globalChannel().history().size());
    state.counters["rows"] = game.element<XList>("uiChatContainer/uiList").length();
    state.SetItemsProcessed(state.iterations() * state.range(0));
}
BENCHMARK(chatFlood)->Arg(1000)->Arg(10'000)->Unit(benchmark::kMillisecond);

} // namespace
} // namespace quellan::bench
