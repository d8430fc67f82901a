#pragma once

// The frames of the ground-sprite atlases, on which the map and the textures have to agree.

namespace quellan::bake::ground {

/// Plants are what stands in their place in the earlier eras: crystals and stones at first, then scrub, then trees.
enum class PropKind { Boulders, Gravel, Cracks, Plants, Grove };

constexpr int PROP_KINDS = 5;
constexpr int PROP_VARIANTS = 3;

/// The sprite type, whose two digits name the frame.
constexpr int propType(PropKind kind, int variant) {
    return static_cast<int>(kind) * PROP_VARIANTS + variant + 1;
}

} // namespace quellan::bake::ground
