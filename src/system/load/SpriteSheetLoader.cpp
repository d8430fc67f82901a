#include "system/load/SpriteSheetLoader.h"

#include <cstddef>
#include <filesystem>
#include <string>
#include <string_view>

#include "system/gfx/texture/SpriteSheet.h"
#include "system/gfx/texture/Texture2D.h"
#include "system/load/LoadingManager.h"
#include "system/load/TextureLoader.h"

namespace quellan {
namespace {

/// An atlas names its page as a picture; what is loaded is the texture file of that name, seen from the atlas's
/// folder. The path is made plain, so that a page which several atlases share is loaded once.
std::string pagePathOf(std::string_view atlasPath, std::string pageName) {
    constexpr std::string_view PICTURE = ".png";
    if (const std::size_t at = pageName.find(PICTURE); at != std::string::npos) {
        pageName.replace(at, PICTURE.size(), ".atf");
    }
    pageName.insert(0, atlasPath.substr(0, atlasPath.rfind('/') + 1));
    return std::filesystem::path(pageName).lexically_normal();
}

} // namespace

void SpriteSheetLoader::processData(Bytes bytes) {
    const AtlasFile atlas = readAtlasFile(asText(bytes));
    const std::string pagePath = pagePathOf(getFilePath(), atlas.pageName);
    const Ref<Texture2D> page = LoadingManager::instance().getTexture(pagePath, mForceTextureLoad);
    const auto store = [this, atlas, page] {
        if (mForceTextureLoad && !page->ready()) {
            failQuietly();
        } else {
            applyData(Ref<BaseObject>(make<SpriteSheet>(getFilePath(), page, atlas)));
        }
    };
    if (!mForceTextureLoad) {
        store();
        return;
    }
    const auto pageLoader = registerObject(make<TextureLoader>(pagePath));
    registerXEventListener(pageLoader, FINISHED_EVENT, store);
    pageLoader->startTask();
}

} // namespace quellan
