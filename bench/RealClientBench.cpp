// What a player gets: the whole client at 1280 x 720 on the GL back end, with every frame coloured in. Times are the
// processor's, of all threads and without the stand-in's.

#include <GLES3/gl3.h>

#include <algorithm>
#include <cstddef>
#include <cstdint>
#include <filesystem>
#include <stdexcept>
#include <utility>

#include "Allocations.h"
#include "BusyGame.h"
#include "GlCalls.h"
#include "game/world/World.h"
#include "game/world/entities/Location.h"
#include "harness/app/Home.h"
#include "platform/FileFetcher.h"
#include "screens/overlay/Gameoverlay.h"
#include "system/UI/XList.h"
#include "system/gfx/RenderManager.h"

namespace quellan::bench {
namespace {

/// Lets the time run during a frame, as it does for a player. It goes by this thread's work, so that a busy machine
/// gives the same figures as an idle one.
class WorkClock : public platform::Clock {
public:
    explicit WorkClock(const platform::Clock& frames) : mFrames(frames) {}

    std::int64_t milliseconds() const override { return mFrames.milliseconds() + workDone() - mStart; }
    double epochMilliseconds() const override { return mFrames.epochMilliseconds(); }
    /// What the frames' own clock has to catch up on.
    std::uint32_t takeLead() { return workDone() - std::exchange(mStart, workDone()); }

private:
    static std::uint32_t workDone() {
        timespec time{};
        clock_gettime(CLOCK_THREAD_CPUTIME_ID, &time);
        return static_cast<std::uint32_t>(time.tv_sec * 1000 + time.tv_nsec / 1'000'000);
    }

    const platform::Clock& mFrames;
    std::uint32_t mStart = workDone();
    Hook<platform::Clock> mHook{*this};
};

/// A frame of the main loop, until the driver has drawn all of it, as it must to show it on a screen.
void drawFrame(test::Game& game, std::uint32_t milliseconds = test::FakeClock::FRAME_MS) {
    game.client.frame(milliseconds);
    glFinish();
}

/// Runs the frames from the launch of a returning player to the map, and counts them.
int resume(test::Game& game) {
    constexpr int HOPELESS = 2000;
    WorkClock clock(game.client.clock());
    int frames = 0;
    for (; !(World::existing() && World::instance().ready()); ++frames) {
        if (frames == HOPELESS) {
            throw std::runtime_error("The map did not come");
        }
        drawFrame(game, std::max(clock.takeLead(), test::FakeClock::FRAME_MS));
    }
    game.client.clock().advance(clock.takeLead());
    return frames;
}

void settleOnMap(test::Game& game) {
    game.waitForElement("uiListTransporter");
    for (int frame = 0; frame < 30; ++frame) {
        drawFrame(game, 100);
    }
}

/// Of the whole process, and so with the stand-in's share. It is true only for the first benchmark of a run.
void gl_memory_on_map(benchmark::State& state) {
    for (auto _ : state) {
        test::Game game({.pixels = true});
        game.createGuest();
        resume(game);
        settleOnMap(game);
        state.counters["resident_MB"] = residentBytes() / MEGABYTE;
    }
}
BENCHMARK(gl_memory_on_map)->Iterations(1)->Unit(benchmark::kMillisecond);

void gl_launch_to_map(benchmark::State& state) {
    int frames = 0;
    for (auto _ : state) {
        test::Game game({.pixels = true});
        game.createGuest();
        state.SetIterationTime(secondsFor(game, [&] { frames += resume(game); }));
    }
    state.counters["frames"] = benchmark::Counter(frames, benchmark::Counter::kAvgIterations);
}
BENCHMARK(gl_launch_to_map)->Iterations(3)->UseManualTime()->Unit(benchmark::kMillisecond);

void measureFrames(benchmark::State& state, test::Game& game) {
    settleOnMap(game);
    const platform::GpuCounters& counters = RenderManager::instance().gpuContext().counters();
    const auto draws = counters.draws;
    const std::size_t calls = glCallCount();
    for (auto _ : state) {
        state.SetIterationTime(secondsFor(game, [&] { drawFrame(game); }));
    }
    const auto perFrame = [](double sum) { return benchmark::Counter(sum, benchmark::Counter::kAvgIterations); };
    state.counters["gl_calls"] = perFrame(glCallCount() - calls);
    state.counters["draws"] = perFrame(counters.draws - draws);
    game.savePng("bench-map-frame");
}

/// Over the home colony of a new player, with the settings that the game comes with.
void gl_map_frame(benchmark::State& state) {
    test::Game game({.pixels = true});
    game.playToMap();
    measureFrames(state, game);
}
BENCHMARK(gl_map_frame)->Iterations(60)->UseManualTime()->Unit(benchmark::kMillisecond);

void baked_assets(benchmark::State& state) {
    for (auto _ : state) {
        double bytes = 0;
        for (const auto& entry : std::filesystem::recursive_directory_iterator(platform::FileFetcher().baseFolder())) {
            bytes += entry.is_regular_file() && !entry.is_symlink() ? entry.file_size() : 0;
        }
        state.counters["MB"] = bytes / MEGABYTE;
    }
}
BENCHMARK(baked_assets)->Iterations(1)->Unit(benchmark::kMillisecond);

/// From the request for so many transporters to their drawn rows in the open list. The GPU has no part in it.
void fleet_arrives(benchmark::State& state) {
    const auto size = static_cast<int>(state.range(0));
    for (auto _ : state) {
        BusyGame game(1);
        for (int count = 1; count < size; ++count) {
            game.server.addTransporter(1 + count % 4);
        }
        const XList& list = *Gameoverlay::instance().findList("uiListTransporter");
        state.SetIterationTime(secondsFor(game, [&] {
            TransporterManager::instance().updateAll();
            game.waitFor([&] { return list.length() == size; }, "the rows");
            game.frames(2);
        }));
    }
}
BENCHMARK(fleet_arrives)->Arg(200)->Arg(500)->Arg(2000)->Iterations(3)->UseManualTime()->Unit(benchmark::kMillisecond);

} // namespace
} // namespace quellan::bench
