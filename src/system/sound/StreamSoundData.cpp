/*
 * Sets an empty platform sound at once, so that `play` already works, and delivers the file's
 * bytes into that same object when loading has finished.
 */
#include "system/sound/StreamSoundData.h"

#include <memory>

#include "system/load/ByteArrayLoader.h"
#include "system/load/LoadingManager.h"

namespace quellan {

void StreamSoundData::setUp() {
    SoundData::setUp();
    setSound(std::make_shared<platform::Sound>());
    const auto loader = make<ByteArrayLoader>(mPath);
    // Registered before the start, so that even an immediate finish is heard.
    registerXEventListener(*loader, Task::FINISHED_EVENT, &StreamSoundData::onFetched);
    loader->startTask();
}

void StreamSoundData::onFetched() {
    sound()->deliver(LoadingManager::instance().getByteArray(mPath));
}

} // namespace quellan
