/*
 * Reads both light values from the globals anew at each call of `fromGlobals`.
 */
#include "game/world/ground/GroundMaterial.h"

#include "system/utils/Globals.h"

namespace quellan {

GroundMaterial GroundMaterial::fromGlobals() {
    return {Globals::instance().getValue("ambient").toNumber(), Globals::instance().getValue("diffuse").toNumber()};
}

} // namespace quellan
