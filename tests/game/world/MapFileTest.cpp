/*
 * Builds small maps, saves them to the binary container and reads them back, first through MapData
 * and Load, then one record at a time. A container starts with a word and the offset of a table;
 * the table holds a count, then a type and an offset for each block. The fixture hands a file to
 * the loader and lets frames pass on a fake clock, while the block tests need neither table nor
 * frames.
 */
#include "game/world/terrain/MapFile.h"

#include <gtest/gtest.h>

#include <bit>
#include <cmath>
#include <cstdint>
#include <initializer_list>
#include <string>

#include "game/world/terrain/ChunkManager.h"
#include "game/world/terrain/GroundSpriteRecords.h"
#include "game/world/terrain/Load.h"
#include "game/world/terrain/MapData.h"
#include "game/world/terrain/Save.h"
#include "harness/FakeClock.h"
#include "harness/Printers.h"
#include "harness/Warnings.h"
#include "harness/game/TestMap.h"
#include "support/Compression.h"
#include "system/clock/ClockManager.h"
#include "system/clock/DisposeManager.h"
#include "system/load/LoadingManager.h"
#include "system/utils/Globals.h"

namespace quellan::test {
namespace {

Bytes blockOf(const IReadWrite& owner) {
    ByteWriter out(std::endian::little);
    owner.write(out);
    return out.take();
}

void readBlock(IReadWrite& owner, const Bytes& block) {
    ByteReader in(block, std::endian::little);
    owner.read(in);
}

// Each value takes four bytes, lowest byte first, so the value at index n lies at offset 4 * n.
// The offsets in the tests are worked out from that.
Bytes words(std::initializer_list<std::int32_t> values) {
    ByteWriter out(std::endian::little);
    for (const std::int32_t value : values) {
        out.write<std::int32_t>(value);
    }
    return out.take();
}

class MapLoading : public testing::Test {
protected:
    /// Returns "loaded", "failed" or, when neither is reported, nothing.
    std::string load(const std::string& name, const Bytes& file) {
        ClockManager::instance().addClockObject(&DisposeManager::instance());
        LoadingManager::instance().fetcher().addMemoryFile("map/test.dat", file);
        Globals::instance().setValue("map", name);
        // Results are appended, so a map that reported twice would match neither "loaded" nor
        // "failed".
        std::string outcome;
        MapData::instance().init(Callback<>::unowned([&] { outcome += "loaded"; }),
                                 Callback<>::unowned([&] { outcome += "failed"; }));
        mClock.run(200);
        return outcome;
    }

    FakeClock mClock;
};

TEST_F(MapLoading, ReadsWhatWasSaved) {
    shapeGround([](int x, int) { return x / 128.0; });
    addColony(1, 0, 0);
    addColony(2, 100, 0);
    addFactory(3, LocationType::LEAD_MINE, 80, 10).setRotation(30);
    // The ribbon is copied, since the world is shut down before the loaded one is compared with
    // it.
    const TrackRibbon ribbon = addTrack(2, 3).ribbon();
    const Bytes container = Save::createContainer(GroundSpriteRecords());
    const Value description = Save::createMapJSON();
    shutDownObjects();

    // Nine words: the table at 8 lists five blocks, of which the first three are checked. Block 1
    // lies at 108 with its records from 112 on, block 2 follows their 58835000 bytes, and block 3
    // comes after an 8-byte head and 152 bytes for each of the three locations.
    EXPECT_EQ(Bytes(container.begin(), container.begin() + 36),
              words({1, 8, 5, 1, 108, 2, 112 + 58835000, 3, 112 + 58835000 + 8 + 3 * 152}));
    EXPECT_EQ(
        description["objects"][2],
        (Value{{"id", 3}, {"pos", Value{{"x", 80}, {"y", 10}}}, {"level", 0}, {"locationType", 3}, {"typeId", 1}}));
    EXPECT_EQ(description["connections"][0]["b"], 3);

    ASSERT_EQ(load("test", compress(container, 1)), "loaded");
    EXPECT_EQ(MapData::instance().getHeight(64, 7), 0.5);
    EXPECT_EQ(MapData::instance().byteArrayOffset(), 112u) << "the records stay where they lie";
    EXPECT_FALSE(LoadingManager::instance().hasData("map/test.dat"));
    const Factory& factory = *Factory::find(3);
    EXPECT_EQ(factory.colonyId(), 2);
    EXPECT_EQ(factory.rotation(), 30);
    EXPECT_EQ(factory.pos(), (V3D{80, 0.625, 10}));
    EXPECT_EQ(TrackManager::instance().getTrack(3, 2)->ribbon(), ribbon);
}

TEST_F(MapLoading, HandsOverOneBlockAFrameFromATableAnywhere) {
    // The table lies behind the only block, which starts at byte 8 and takes an 8-byte head and
    // one 152-byte record, so the table is at 168. The 5 is the colony's id.
    Bytes container = words({7, 8 + 160, 1, 0, 5});
    container.resize(8 + 160);
    const Bytes table = words({2, 99, 0, 2, 8});
    container.insert(container.end(), table.begin(), table.end());

    ClockManager::instance().addClockObject(&DisposeManager::instance());
    const Ref<Load> reader = make<Load>(compress(container));
    mClock.frame();
    // There is no colony after one frame: the entry of type 99 stands first in the table, the
    // colony's block second.
    EXPECT_FALSE(Colony::find(5));
    mClock.frame();
    EXPECT_TRUE(Colony::find(5));
    mClock.frame();
    EXPECT_TRUE(reader->valid());
    mClock.frame();
    EXPECT_FALSE(reader->valid());
    EXPECT_EQ(reader->error(), "");
}

TEST_F(MapLoading, BadMapFailsWithAReason) {
    // Where the block offset is 20, the block follows two words, the count and one table entry of
    // two words. So {1, 8, 1, 2, 20, 1000000} claims a million records with none behind the count,
    // and the file of type 3 holds one track between locations 4 and 5, which don't exist.
    const struct {
        std::string name;
        Bytes file;
        std::string reason;
    } cases[] = {
        {"../test", compress(words({1, 8, 0})), "plain file name"},
        {"test", words({1, 8, 0}), "damaged"},
        {"test", compress(words({1, 99, 0})), "outside the data"},
        {"test", compress(words({1, 8, -1})), "block count"},
        {"test", compress(words({1, 8, 1, 2, 999})), "outside the file"},
        {"test", compress(words({1, 8, 1, 1, 20, 4, 0})), "height field is incomplete"},
        {"test", compress(words({1, 8, 1, 2, 20, 1000000})), "count exceeds"},
        {"test", compress(words({1, 8, 1, 3, 20, 1, 4, 5, 0, 0, 0, 0, 0, 0, 0, 0, 0})), "unknown location 4"},
        {"test", compress(words({1, 8, 1, 5, 20, 4096, 0})), "ends too early"},
    };
    for (const auto& [name, file, reason] : cases) {
        // It has to stand before load() to cover the warning given there.
        const ExpectWarning warning(reason);
        EXPECT_EQ(load(name, file), "failed") << reason;
        shutDownObjects();
    }
}

TEST(MapBlocks, TrackRecordsAreTurnedToRunFromTheLowerId) {
    addColony(1, 0, 0);
    addFactory(7, LocationType::SALT_MINE, 10, 0);
    addFactory(12, LocationType::SALT_MINE, 20, 0);
    Bytes record = blockOf(*make<Track>(12, 7, V3D{18, 0, 3}, V3D{12, 0, 4}));
    ASSERT_EQ(record.size(), 41u);
    const auto readRecord = [&] {
        ByteReader in(record, std::endian::little);
        return Track::readTrack(in);
    };

    const Ref<Track> track = readRecord();
    EXPECT_EQ(track->origin(), 7);
    EXPECT_EQ(track->point1(), (V3D{12, 0, 4}));
    // An origin of 0 doesn't fail: the record comes out with the key of a track from 1 to 1.
    record[0] = 0;
    EXPECT_EQ(readRecord()->getKey(), Track::calcKey(1, 1));

    record[37] = 1; // One triangle, but no vertex.
    // The six added bytes are room for three 16-bit indices, so the record isn't merely too short.
    record.resize(47);
    EXPECT_THROW(readRecord(), FormatError);
}

TEST(MapBlocks, SpritesTake25BytesAndMustBeNumbers) {
    GroundSpriteRecords written;
    written.sprites = {{3, 10, -20, 0.5, 2, 4, 90}};
    EXPECT_EQ(blockOf(written).size(), 4u + 25);
    GroundSpriteRecords read;
    readBlock(read, blockOf(written));
    EXPECT_EQ(read.sprites, written.sprites);

    written.sprites[0].halfWidth = std::nanf("");
    EXPECT_THROW(readBlock(read, blockOf(written)), FormatError);
}

} // namespace
} // namespace quellan::test
