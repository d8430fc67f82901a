/*
 * Answers typed reads from one map of keys to containers, each holding an asset and its loading
 * state. Reads end in `getDataContainer` and never add an entry, while writes go through `entry`,
 * which makes a missing one. `addData` and `giveUp` change the map first and send their event
 * afterwards, so a listener sees the new state. Textures, cubes and meshes are made and cached on
 * the first request, and later requests share that object.
 */
#include "system/load/LoadingManager.h"

#include <memory>
#include <utility>
#include <variant>

#include "system/clock/ClockManager.h"
#include "system/gfx/mesh/MeshData.h"
#include "system/gfx/texture/SpriteSheet.h"
#include "system/gfx/texture/Texture2D.h"
#include "system/gfx/texture/TextureCube.h"

namespace quellan {
namespace {

template <class Kind>
Kind dataAs(const Asset& asset) {
    // `get_if` gives null for another alternative, so a key read as the wrong kind yields null
    // instead of throwing.
    const Kind* data = std::get_if<Kind>(&asset);
    return data ? *data : nullptr;
}

// Only objects need an explicit `dispose`; bytes, XML and pictures are shared pointers and go with
// their last owner.
void disposeAsset(const Asset& asset) {
    if (const auto object = dataAs<Ref<BaseObject>>(asset)) {
        object->dispose();
    }
}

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

void LoadingManager::setUp() {
    ClockManager::instance().addClockObject(this);
}

const DataContainer& LoadingManager::getDataContainer(std::string_view key) const {
    // Static, so that the reference returned for an unknown key stays valid after the call.
    static const DataContainer NOTHING;
    const auto found = mEntries.find(key);
    return found == mEntries.end() ? NOTHING : found->second;
}

DataContainer& LoadingManager::entry(std::string_view key) {
    return mEntries[std::string(key)];
}

std::shared_ptr<const Bytes> LoadingManager::getByteArray(std::string_view key) const {
    return dataAs<std::shared_ptr<const Bytes>>(getData(key));
}

std::shared_ptr<const platform::XmlElement> LoadingManager::getXML(std::string_view key) const {
    return dataAs<std::shared_ptr<const platform::XmlElement>>(getData(key));
}

std::shared_ptr<const platform::Picture> LoadingManager::getPicture(std::string_view key) const {
    return dataAs<std::shared_ptr<const platform::Picture>>(getData(key));
}

BaseObject* LoadingManager::getObject(std::string_view key) const {
    BaseObject* object = dataAs<Ref<BaseObject>>(getData(key));
    // An object that is no longer valid counts as absent, so the getters that make objects replace
    // it with a new one.
    return object && object->valid() ? object : nullptr;
}

void LoadingManager::addData(std::string_view key, Asset data) {
    entry(key) = {std::move(data), DataState::Available};
    dispatchSimpleXEvent(ASSET_ADDED, key);
}

void LoadingManager::giveUp(std::string_view key) {
    // Only a loading key changes state, so data that has arrived meanwhile stays available. The
    // event is sent in either case.
    if (getDataContainer(key).loading()) {
        setDataState(key, DataState::Unavailable);
    }
    dispatchSimpleXEvent(ASSET_GIVEN_UP, key);
}

void LoadingManager::disposeData(std::string_view key) {
    if (const auto found = mEntries.find(key); found != mEntries.end()) {
        // The entry leaves the map before its object is disposed, so code that runs during
        // disposal already finds the key empty. The extracted node keeps the asset alive until the
        // call returns.
        disposeAsset(mEntries.extract(found).mapped().data);
    }
}

void LoadingManager::onDispose() {
    // The map is emptied first and the loop runs over the old contents, so a disposal that touches
    // the cache cannot invalidate the iteration.
    for (const auto& [key, container] : std::exchange(mEntries, {})) {
        disposeAsset(container.data);
    }
    XEventDispatcher::onDispose();
}

Ref<MeshData> LoadingManager::getMeshData(std::string_view path, bool merge) {
    Ref<MeshData> mesh = as<MeshData>(getObject(meshKey(path)));
    if (!mesh) {
        // Cached before it loads, so that a mesh that names itself as an attachment finds itself.
        mesh = make<MeshData>(std::string(path), merge);
        addData(meshKey(path), Ref<BaseObject>(mesh));
        mesh->loadFromFile(std::string(path));
    }
    return mesh;
}

Ref<SpriteSheet> LoadingManager::getSpriteSheet(std::string_view key) const {
    return as<SpriteSheet>(getObject(key));
}

Ref<Texture2D> LoadingManager::getTexture(std::string_view path, bool forceLoad) {
    return findOrMake<Texture2D>(*this, textureKey(path), std::string(path), forceLoad);
}

Ref<TextureCube> LoadingManager::getTextureCube(std::string_view path) {
    return findOrMake<TextureCube>(*this, textureKey(path), std::string(path));
}

} // namespace quellan
