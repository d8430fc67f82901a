// Loading a map is to take no longer than zlib alone needs to inflate its file.

#include <benchmark/benchmark.h>
#include <zlib.h>

#include <cmath>
#include <cstddef>
#include <memory>

#include "game/world/terrain/GroundSpriteRecords.h"
#include "game/world/terrain/Load.h"
#include "game/world/terrain/Save.h"
#include "harness/game/TestMap.h"
#include "support/Compression.h"

namespace quellan::test {
namespace {

// The compressed container, and the size it had before, which a plain zlib call needs to make its
// buffer.
struct SampleMap {
    Bytes file;
    std::size_t inflatedSize;
};

/// Rolling ground with 400 locations in a grid, a track between neighbours, and 5000 sprites.
SampleMap makeSampleMap() {
    constexpr int SIDE = 20;
    constexpr double SPACING = 40;
    shapeGround(
        [](int x, int z) { return 3 * std::sin(x * 0.05) * std::cos(z * 0.03) + std::sin(x * 0.31 + z * 0.17); });
    // The colony takes the grid's first cell and id 1, so the loop starts at 1.
    addColony(1, -400, -400);
    for (int i = 1; i < SIDE * SIDE; ++i) {
        // Cell i holds id i + 1. For i = 21 that is id 22 in column 1, row 1, at (-360, -360),
        // with tracks to 21 and 2.
        const int row = i / SIDE;
        addFactory(i + 1, LocationType::SALT_MINE, i % SIDE * SPACING - 400, row * SPACING - 400);
        if (i % SIDE > 0) {
            addTrack(i, i + 1);
        }
        if (i >= SIDE) {
            addTrack(i + 1 - SIDE, i + 1);
        }
    }
    GroundSpriteRecords sprites;
    sprites.sprites.resize(5000);
    const Bytes container = Save::createContainer(sprites);
    // The container is complete by now, so the world can go; map_load then begins without it.
    shutDownObjects();
    return {compress(container), container.size()};
}

void map_load(benchmark::State& state) {
    const SampleMap map = makeSampleMap();
    for (auto _ : state) {
        const auto container = Load::inflate(map.file);
        for (const MapBlock& block : readMapTable(*container)) {
            Load::readBlock(container, block);
        }
        // Clearing the loaded world is not part of loading, but without it the next iteration
        // would load on top of this one.
        state.PauseTiming();
        shutDownObjects();
        state.ResumeTiming();
    }
}
BENCHMARK(map_load)->Iterations(5)->Unit(benchmark::kMillisecond);

void zlib_inflate(benchmark::State& state) {
    const SampleMap map = makeSampleMap();
    for (auto _ : state) {
        // The buffer is not zeroed first, which would add time that is not zlib's.
        const auto container = std::make_unique_for_overwrite<Bytef[]>(map.inflatedSize);
        // uncompress reads the capacity from size and writes the actual length back, so it is set
        // afresh each time.
        uLongf size = map.inflatedSize;
        if (::uncompress(container.get(), &size, map.file.data(), map.file.size()) != Z_OK) {
            state.SkipWithError("zlib cannot inflate the map");
        }
    }
}
BENCHMARK(zlib_inflate)->Iterations(5)->Unit(benchmark::kMillisecond);

} // namespace
} // namespace quellan::test
