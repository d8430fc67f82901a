/*
 * Fetches a cube texture file through the asset cache and uploads it; setup and context loss both
 * start from the stored file name, and without one they load nothing.
 */
#include "system/gfx/texture/TextureCube.h"

#include <string>

#include "system/load/LoadingManager.h"

namespace quellan {

void TextureCube::setUp() {
    BaseTexture::setUp();
    setRepeat(false);
    onRecreate();
}

void TextureCube::loadFromFile(const std::string& name) {
    fetchFile(name, [this, name] {
        if (const auto bytes = LoadingManager::instance().getByteArray(name)) {
            loadFromBytes(*bytes);
        } else {
            failLoad();
        }
    });
}

void TextureCube::onRecreate() {
    if (!fileName().empty()) {
        loadFromFile(fileName());
    }
}

} // namespace quellan
