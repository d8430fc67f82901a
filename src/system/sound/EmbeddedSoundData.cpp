/*
 * Copies a sound file that is built into the program into a platform sound; when the file is not
 * found, `play` returns null.
 */
#include "system/sound/EmbeddedSoundData.h"

#include <memory>

#include "support/Bytes.h"
#include "support/Embedded.h"
#include "support/Log.h"

namespace quellan {

void EmbeddedSoundData::setUp() {
    SoundData::setUp();
    if (const auto file = embeddedFile(mFile)) {
        setSound(std::make_shared<platform::Sound>(std::make_shared<const Bytes>(file->begin(), file->end())));
    } else {
        logWarning("The sound {} is not built in", mFile);
    }
}

} // namespace quellan
