#pragma once

#include <string_view>

namespace quellan {
class BatchLoader;
}

/// The assets that have to be in the cache before the game starts, because their users never load them.
namespace quellan::MainAssets {

/// The boot mode loads these two.
inline constexpr std::string_view BARREN_SKY = "cube/skybox/sky.atf";
inline constexpr std::string_view GREEN_SKY = "cube/skybox_green/sky.atf";

/// The meshes that are built into the client are decoded right here.
void addLoaders(BatchLoader& batch);

/// False when the file of an atlas is missing or damaged. The game can be played without, but looks wrong.
bool haveAllAtlases();

/// Gives the meshes of colonies, factories and the habitat their regions of the atlases, once all are loaded.
void bindTextures();

} // namespace quellan::MainAssets
