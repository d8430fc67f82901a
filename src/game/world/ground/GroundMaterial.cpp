#include "game/world/ground/GroundMaterial.h"

#include "system/config/Globals.h"

namespace quellan {

GroundMaterial GroundMaterial::fromGlobals() {
    return {Globals::get("ambient").toNumber(), Globals::get("diffuse").toNumber()};
}

} // namespace quellan
