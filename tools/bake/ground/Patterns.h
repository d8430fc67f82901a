#pragma once

// The textures that tile the land, the water and the weather. Each reads its settings from the rest of a recipe's line.

#include <array>

#include "bake/toolbox/Image.h"
#include "bake/toolbox/Recipe.h"

namespace quellan::bake::ground {

/// The colour textures repeat several times across the screen, so they hold nothing large enough to be recognised.
Image soil(RecipeLine& settings);
Image rock(RecipeLine& settings);
Image sand(RecipeLine& settings);
/// Takes the place of rock in the last eras, when flowers have overgrown it.
Image meadow(RecipeLine& settings);
/// The normal map of them all, which is three times as wide on the ground.
Image relief(RecipeLine& settings);
/// Sparse and translucent, since it is drawn in several shells, and over the tracks.
Image growth(RecipeLine& settings);

Image waves(RecipeLine& settings);
Image cloudShadows(RecipeLine& settings);
Image dust(RecipeLine& settings);
/// The six faces of a cube map.
std::array<Image, 6> sky(RecipeLine& settings);

} // namespace quellan::bake::ground
