#pragma once

#include <memory>
#include <string>
#include <string_view>

#include "game/world/terrain/HeightField.h"
#include "system/basic/Singleton.h"
#include "system/events/XEventDispatcher.h"
#include "system/utils/IReadWrite.h"

namespace quellan {

class BatchLoader;
class Load;

/// The height field of the current map, and the place where loading a map starts. It is flat until the map's first
/// block has been read; from then on it keeps the inflated file and answers from it.
class MapData : public XEventDispatcher, public HeightField, public IReadWrite, public Singleton<MapData> {
public:
    /// Loads the map that the global "map" names. Exactly one of the callbacks runs, `onLoaded` once every block has
    /// been read. A failure is also logged with its reason, and leaves what had been read until then.
    void init(Callback<> onLoaded, Callback<> onFailed = {});

    /// The geometry block. `read` copies the records; `readInPlace` keeps the buffer that the reader reads from.
    void read(ByteReader& in) override;
    void readInPlace(ByteReader& in, std::shared_ptr<const Bytes> buffer);
    void write(ByteWriter& out) const override;

private:
    void onFetched();
    void onRead();
    void fail(std::string_view reason);

    std::string mPath;
    Callback<> mOnLoaded;
    Callback<> mOnFailed;
    Ref<BatchLoader> mFetch;
    Ref<Load> mLoad;
};

} // namespace quellan
