// The input is an inflated container, except that a geometry block holds only a small patch of the 59 MB of vertices.

#include "game/world/terrain/MapFile.h"

#include <algorithm>
#include <bit>
#include <cstddef>
#include <cstdint>
#include <memory>
#include <utility>
#include <vector>

#include "fuzz/Fuzz.h"
#include "game/world/decals/SpriteManager.h"
#include "game/world/terrain/ChunkManager.h"
#include "game/world/terrain/GroundSpriteRecords.h"
#include "game/world/terrain/Load.h"
#include "game/world/terrain/MapData.h"
#include "harness/game/TestMap.h"
#include "support/Records.h"
#include "system/basic/DisposeExisting.h"
#include "system/math/PerspectiveCamera.h"

using namespace quellan;

namespace {

/// The patch is this many vertices each way, from the origin on, where the seeds' things stand.
constexpr int PATCH_SIDE = 3;

/// A whole geometry block with the length and the patch that the input gives.
std::shared_ptr<const Bytes> expandGeometry(ByteView input) {
    constexpr std::size_t LENGTH_SIZE = sizeof(std::int32_t);
    static const auto block = std::make_shared<Bytes>(LENGTH_SIZE + HeightField::BYTE_SIZE);
    ByteReader in(input, std::endian::little);
    std::ranges::copy(in.readBytes(LENGTH_SIZE), block->data());
    for (int z = 0; z < PATCH_SIDE; ++z) {
        std::uint8_t* row = block->data() + LENGTH_SIZE + HeightField().getIdx(0, z);
        std::ranges::copy(in.readBytes(PATCH_SIDE * sizeof(TerrainVertex)), row);
    }
    return block;
}

struct GeometryPatch : IReadWrite {
    void read(ByteReader&) override {}
    void write(ByteWriter& out) const override {
        std::vector<TerrainVertex> vertices;
        for (int i = 0; i < PATCH_SIDE * PATCH_SIDE; ++i) {
            const int row = i / PATCH_SIDE;
            vertices.push_back({Float3::from({double(i % PATCH_SIDE), i / 4.0, double(row)})});
        }
        out.write<std::int32_t>(HeightField::BYTE_SIZE);
        out.writeBytes(recordBytes(vertices));
    }
};

/// Reading takes the heights as they come. They are first reckoned with when the map is shown.
void showOrigin() {
    PerspectiveCamera camera;
    camera.lookAt({1, 0, 1}, {1, 17, -16});
    ChunkManager& grid = ChunkManager::instance();
    grid.update(camera);
    MapData::instance().hitTest(camera.fw, camera.pos);
    for (const auto& [key, track] : TrackManager::instance().tracks()) {
        track->getPoint(0.5);
    }
    while (!grid.visibleChunks().empty()) {
        grid.removeChunk(*grid.visibleChunks()[0]);
    }
}

using Blocks = std::vector<std::pair<MapBlockType, const IReadWrite*>>;

Bytes containerOf(const Blocks& blocks) {
    // The table goes last, where its offsets are known.
    ByteWriter out(std::endian::little);
    ByteWriter table(std::endian::little);
    out.write<std::int64_t>(1);
    table.write<std::int32_t>(static_cast<std::int32_t>(blocks.size()));
    for (const auto& [type, owner] : blocks) {
        table.write<std::int32_t>(static_cast<std::int32_t>(type));
        table.write<std::int32_t>(static_cast<std::int32_t>(out.size()));
        owner->write(out);
    }
    out.overwrite<std::int32_t>(4, static_cast<std::int32_t>(out.size()));
    out.writeBytes(table.bytes());
    return out.take();
}

} // namespace

extern "C" int LLVMFuzzerTestOneInput(const std::uint8_t* data, std::size_t size) {
    const auto container = std::make_shared<const Bytes>(data, data + size);
    bool changesGrid = false;
    try {
        for (const MapBlock& block : readMapTable(*container)) {
            changesGrid |= block.type == MapBlockType::TYPE_CHUNKS;
            if (block.type == MapBlockType::TYPE_GEOMETRY) {
                Load::readBlock(expandGeometry(ByteView(*container).subspan(block.offset)), {block.type, 0});
            } else {
                Load::readBlock(container, block);
            }
        }
        TrackManager::instance().addUserLocation(1);
        showOrigin();
    } catch (const FormatError&) {
    }
    disposeExisting<TrackManager, EntityManager, SpriteManager, MapData>();
    // Otherwise the chunk grid stays, since making it anew takes most of the time.
    if (changesGrid) {
        disposeExisting<ChunkManager>();
    }
    collectGarbage();
    return 0;
}

std::vector<Bytes> test::fuzzSeeds() {
    addColony(1, 0, 0);
    addFactory(2, LocationType::SALT_MINE, 2, 0);
    addTrack(1, 2);
    GroundSpriteRecords sprites;
    sprites.sprites = {{3, 1, 1, 0.5, 2, 4, 90}, {}};
    const GeometryPatch geometry;

    // Each seed has more than the last. Were all to have the chunks' 32 KB, few mutations would hit anything else.
    Blocks blocks{{MapBlockType::TYPE_OBJECTS, &EntityManager::instance()},
                  {MapBlockType::TYPE_TRACKS, &TrackManager::instance()},
                  {MapBlockType::TYPE_SPRITES, &sprites}};
    std::vector<Bytes> seeds{containerOf(blocks)};
    blocks.emplace(blocks.begin(), MapBlockType::TYPE_GEOMETRY, &geometry);
    seeds.push_back(containerOf(blocks));
    blocks.emplace_back(MapBlockType::TYPE_CHUNKS, &ChunkManager::instance());
    seeds.push_back(containerOf(blocks));
    shutDownObjects();
    return seeds;
}
