/*
 * Takes a map from its name to the filled singletons: init checks the name and starts the fetch,
 * onFetched passes the file to a Load, and onRead reports the outcome once that has been disposed.
 * In between, Load calls readInPlace for the height field. A failure on the way ends in fail,
 * which runs the second callback.
 */
#include "game/world/terrain/MapData.h"

#include <algorithm>
#include <cctype>
#include <cstddef>
#include <cstdint>
#include <memory>
#include <string_view>
#include <utility>

#include "game/world/terrain/ChunkManager.h"
#include "game/world/terrain/Load.h"
#include "support/Log.h"
#include "system/load/BatchLoader.h"
#include "system/load/ByteArrayLoader.h"
#include "system/load/LoadingManager.h"
#include "system/utils/Globals.h"
#include "system/utils/Utils.h"

namespace quellan {
namespace {

/// The name comes from the server and becomes part of a path or an address.
bool isPlainFileName(std::string_view name) {
    // The parameter is unsigned because isalnum is undefined for negative values, which a plain
    // char can hold.
    const auto isPlain = [](unsigned char c) { return std::isalnum(c) || c == '_' || c == '-' || c == '.'; };
    return !name.empty() && name.front() != '.' && std::ranges::all_of(name, isPlain);
}

ByteView readRecords(ByteReader& in) {
    const ByteView records = in.readBytes(in.checkCount(in.read<std::int32_t>(), 1));
    // A longer block passes; only its first BYTE_SIZE bytes are used.
    if (records.size() < HeightField::BYTE_SIZE) {
        throw FormatError("the height field is incomplete");
    }
    return records;
}

} // namespace

void MapData::init(Callback<> onLoaded, Callback<> onFailed) {
    // Stored first, since a bad name fails before init returns.
    mOnLoaded = std::move(onLoaded);
    mOnFailed = std::move(onFailed);
    ChunkManager::instance().init();

    const std::string name = Globals::instance().getValue("map").toText();
    mPath = "map/" + name + ".dat";
    if (!isPlainFileName(name)) {
        fail("its name is not a plain file name");
        return;
    }
    mFetch = registerObject(make<BatchLoader>("map"));
    mFetch->addLoader(make<ByteArrayLoader>(mPath));
    // Listens before the task starts, so that an early finish is not missed.
    registerXEventListener(mFetch, Task::FINISHED_EVENT, &MapData::onFetched);
    mFetch->startTask();
}

void MapData::onFetched() {
    LoadingManager& assets = LoadingManager::instance();
    const std::shared_ptr<const Bytes> file = assets.getByteArray(mPath);
    // `file` still holds the bytes, which the loader inflates below.
    assets.disposeData(mPath);
    if (!file) {
        fail("the file is missing");
        return;
    }
    mLoad = registerObject(make<Load>(*file));
    registerXEventListener(mLoad, XEventDispatcher::DISPOSE, &MapData::onRead);
}

void MapData::onRead() {
    if (mLoad->error().empty()) {
        mOnLoaded();
    } else {
        fail(mLoad->error());
    }
}

void MapData::fail(std::string_view reason) {
    logWarning("The map {} cannot be loaded: {}", mPath, reason);
    mOnFailed();
}

void MapData::read(ByteReader& in) {
    const ByteView records = readRecords(in);
    setByteArray(std::make_shared<const Bytes>(records.begin(), records.end()));
}

void MapData::readInPlace(ByteReader& in, std::shared_ptr<const Bytes> buffer) {
    const std::int64_t began = Utils::freshTimer();
    const std::size_t size = readRecords(in).size();
    // The reader now stands behind the records, so going back by their size gives their start: for
    // a block at 108, the length takes 4 bytes and the records begin at 112.
    setByteArray(std::move(buffer), in.position() - size);
    logInfo("Read map data: {}", Utils::freshTimer() - began);
}

void MapData::write(ByteWriter& out) const {
    if (!byteArray()) {
        throw FormatError("there is no height field to write");
    }
    out.write<std::int32_t>(BYTE_SIZE);
    out.writeBytes(ByteView(*byteArray()).subspan(byteArrayOffset(), BYTE_SIZE));
}

} // namespace quellan
