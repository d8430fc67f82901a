/*
 * Requests the cached texture and finishes or fails along with it.
 */
#include "system/load/TextureLoader.h"

#include "system/gfx/texture/Texture2D.h"
#include "system/load/LoadingManager.h"

namespace quellan {

void TextureLoader::startTask() {
    const Ref<Texture2D> texture = LoadingManager::instance().getTexture(getFilePath());
    texture->request();
    // A shared texture may have loaded or failed long ago and would send no new event, so its
    // state is checked before listening.
    if (texture->ready()) {
        finishTask();
    } else if (texture->failed()) {
        failQuietly();
    } else {
        keepAlive();
        registerXEventListener(texture, BaseTexture::LOADED, &TextureLoader::finishTask);
        registerXEventListener(texture, BaseTexture::FAILED_EVENT, &TextureLoader::failQuietly);
        // A texture disposed while it loads also ends the wait as a failure.
        registerXEventListener(texture, DISPOSE, &TextureLoader::failQuietly);
    }
}

} // namespace quellan
