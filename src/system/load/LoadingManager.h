#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <string_view>

#include "platform/FileFetcher.h"
#include "support/Text.h"
#include "system/basic/Singleton.h"
#include "system/clock/IClockObject.h"
#include "system/events/XEventDispatcher.h"
#include "system/load/DataContainer.h"

namespace quellan {

class MeshData;
class SpriteSheet;
class Texture2D;
class TextureCube;

/// The one cache of every asset that the client fetches. It keeps what it holds until `disposeData`.
///
/// Files are cached under their asset path, textures and meshes under `textureKey` and `meshKey` of it. Reading a key
/// that holds nothing, or something of another kind, gives null.
class LoadingManager : public XEventDispatcher, public IClockObject, public Singleton<LoadingManager> {
public:
    /// Both events have the key as their data.
    static constexpr EventType ASSET_ADDED = "LoadingManager::AssetAdded";
    /// Whoever was loading the key has failed or gone; it is free again.
    static constexpr EventType ASSET_GIVEN_UP = "LoadingManager::AssetGivenUp";

    static std::string textureKey(std::string_view path) { return "TEX" + std::string(path); }
    static std::string meshKey(std::string_view path) { return std::string(path) + "_mesh"; }

    const DataContainer& getDataContainer(std::string_view key) const;
    const Asset& getData(std::string_view key) const { return getDataContainer(key).data; }
    bool hasData(std::string_view key) const { return getDataState(key) == DataState::Available; }

    std::shared_ptr<const Bytes> getByteArray(std::string_view key) const;
    std::shared_ptr<const platform::XmlElement> getXML(std::string_view key) const;
    std::shared_ptr<const platform::Picture> getPicture(std::string_view key) const;
    BaseObject* getObject(std::string_view key) const;
    Ref<SpriteSheet> getSpriteSheet(std::string_view key) const;

    // These three never give null: the object is made and cached at once, and is ready later.
    /// Without `forceLoad`, a new texture fetches its file only when it is first drawn.
    Ref<Texture2D> getTexture(std::string_view path, bool forceLoad = true);
    Ref<TextureCube> getTextureCube(std::string_view path);
    /// `merge` counts only for the request that makes the mesh data.
    Ref<MeshData> getMeshData(std::string_view path, bool merge = false);

    void addData(std::string_view key, Asset data);
    /// Frees a key that is being loaded without storing anything.
    void giveUp(std::string_view key);

    DataState getDataState(std::string_view key) const { return getDataContainer(key).state; }
    void setDataState(std::string_view key, DataState state) { entry(key).state = state; }

    /// Forgets the entry, and disposes it if it is an object.
    void disposeData(std::string_view key);
    void disposeTex(std::string_view path) { disposeData(textureKey(path)); }

    /// What all loaders have fetched since the start.
    std::uint32_t totalBytes() const { return mTotalBytes; }
    void setTotalBytes(std::uint32_t bytes) { mTotalBytes = bytes; }

    platform::FileFetcher& fetcher() { return mFetcher; }

    void update() override { mFetcher.poll(); }

protected:
    void setUp() override;
    void onDispose() override;

private:
    DataContainer& entry(std::string_view key);

    TextMap<DataContainer> mEntries;
    std::uint32_t mTotalBytes = 0;
    platform::FileFetcher mFetcher;
};

} // namespace quellan
