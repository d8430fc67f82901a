// The cache's textures, which load themselves.
#include "system/gfx/texture/SpriteSheet.h"
#include "system/gfx/texture/Texture2D.h"
#include "system/gfx/texture/TextureCube.h"
#include "system/load/LoadingManager.h"

namespace quellan {
namespace {

// The arguments are used only when nothing usable is cached; for a cached object they are ignored.
// `addData` sends its event before the caller receives the new object.
template <class T, class... Args>
Ref<T> findOrMake(LoadingManager& cache, const std::string& key, Args&&... args) {
    Ref<T> object = as<T>(cache.getObject(key));
    if (!object) {
        object = make<T>(std::forward<Args>(args)...);
        cache.addData(key, Ref<BaseObject>(object));
    }
    return object;
}

} // namespace

Ref<SpriteSheet> LoadingManager::getSpriteSheet(std::string_view key) const {
    return as<SpriteSheet>(getObject(key));
}

// The path "a/b.atf" is cached as "TEXa/b.atf", which leaves the plain path free for the file's
// own data. A cached texture is returned unchanged, whatever `forceLoad` says.
Ref<Texture2D> LoadingManager::getTexture(std::string_view path, bool forceLoad) {
    return findOrMake<Texture2D>(*this, textureKey(path), std::string(path), forceLoad);
}

Ref<TextureCube> LoadingManager::getTextureCube(std::string_view path) {
    return findOrMake<TextureCube>(*this, textureKey(path), std::string(path));
}

} // namespace quellan
