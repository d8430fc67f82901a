#pragma once

#include <string>
#include <string_view>

#include "system/sound/SoundData.h"
#include "system/sound/SoundManager.h"

namespace quellan {

/// A sound whose file is built into the client.
class EmbeddedSoundData final : public SoundData {
public:
    /// The file is one of `EmbeddedSounds`.
    EmbeddedSoundData(std::string_view file, std::string_view id,
                      std::string_view group = SoundManager::SOUND_GROUP_DEFAULT)
        : SoundData(id, group), mFile(file) {}

private:
    void setUp() override;

    std::string mFile;
};

} // namespace quellan
