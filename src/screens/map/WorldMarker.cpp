/*
 * Sets up map markers that shrink with distance, and fetches the renderer's camera anew on each
 * update.
 */
#include "screens/map/WorldMarker.h"

#include "game/world/renderer/WorldRenderer.h"

namespace quellan {

namespace {

constexpr double FULL_SIZE_DEPTH = 20;

} // namespace

void WorldMarker::setUp() {
    Marker::setUp();
    disableTransitions();
    applyTemplate(layoutTemplate());
    mScreenLoaded = true;
    // At depth 40 the scale is 20 / 40 = 0.5; nearer than 20 it stays at 1.
    setPerspectiveScale(FULL_SIZE_DEPTH);
    setPerspectiveMaxScale(1);
}

void WorldMarker::update() {
    setCamera(WorldRenderer::instance().rendererCamera());
    Marker::update();
}

} // namespace quellan
