// The input is an inflated container. The seeds leave out the height field, which has no structure to get wrong.

#include "game/world/terrain/MapFile.h"

#include "fuzz/Fuzz.h"
#include "game/world/terrain/GroundSpriteRecords.h"
#include "game/world/terrain/Load.h"
#include "harness/game/TestMap.h"

using namespace quellan;

extern "C" int LLVMFuzzerTestOneInput(const std::uint8_t* data, std::size_t size) {
    const auto container = std::make_shared<const Bytes>(data, data + size);
    try {
        for (const MapBlock& block : readMapTable(*container)) {
            Load::readBlock(container, block);
        }
        TrackManager::instance().addUserLocation(1);
    } catch (const FormatError&) {
    }
    // The chunk grid stays, since making it anew would take most of the time.
    TrackManager::instance().dispose();
    EntityManager::instance().dispose();
    collectGarbage();
    return 0;
}

std::vector<Bytes> test::fuzzSeeds() {
    addColony(1, 0, 0);
    addFactory(2, LocationType::SALT_MINE, 2, 0);
    addTrack(1, 2);
    GroundSpriteRecords sprites;
    sprites.sprites.resize(2);
    const std::pair<MapBlockType, const IReadWrite*> blocks[] = {
        {MapBlockType::TYPE_OBJECTS, &EntityManager::instance()},
        {MapBlockType::TYPE_TRACKS, &TrackManager::instance()},
        {MapBlockType::TYPE_SPRITES, &sprites}};

    // The table goes last, where its offsets are known.
    ByteWriter out(std::endian::little);
    ByteWriter table(std::endian::little);
    out.write<std::int64_t>(1);
    table.write<std::int32_t>(std::size(blocks));
    for (const auto& [type, owner] : blocks) {
        table.write<std::int32_t>(static_cast<std::int32_t>(type));
        table.write<std::int32_t>(static_cast<std::int32_t>(out.size()));
        owner->write(out);
    }
    out.overwrite<std::int32_t>(4, static_cast<std::int32_t>(out.size()));
    out.writeBytes(table.bytes());
    shutDownObjects();
    return {out.take()};
}
