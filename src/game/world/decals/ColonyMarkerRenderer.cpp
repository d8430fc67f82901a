/*
 * Draws the pooled colony markers in one call, with a white tint that leaves their picture's
 * colours as they are.
 */
#include "game/world/decals/ColonyMarkerRenderer.h"

#include "game/world/ground/GroundPass.h"

namespace quellan {

void ColonyMarkerRenderer::create() {
    DecalRenderer::create();
    loadPicture("compress/colony_marker.atf");
}

void ColonyMarkerRenderer::draw() {
    drawDecals(pooledTriangles(*mIndexBuffer), {1, 1, 1, 1});
}

} // namespace quellan
