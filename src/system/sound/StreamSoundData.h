#pragma once

#include <string>
#include <string_view>

#include "system/sound/SoundData.h"
#include "system/sound/SoundManager.h"

namespace quellan {

/// A long sound from the assets, decoded as it plays. It can be played at once, and is heard when its file is there.
class StreamSoundData final : public SoundData {
public:
    StreamSoundData(std::string_view path, std::string_view id,
                    std::string_view group = SoundManager::SOUND_GROUP_MUSIC)
        : SoundData(id, group), mPath(path) {}

private:
    void setUp() override;
    void onFetched();

    std::string mPath;
};

} // namespace quellan
