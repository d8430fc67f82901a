#pragma once

#include "system/basic/Singleton.h"
#include "system/gfx/Renderer.h"

namespace quellan {

/// The schematic map that fades in as the terrain fades out: a background, a grid, and the pools of rings, tracks,
/// locations and transporters, which end with it.
class ZoomRenderer : public Renderer, public Singleton<ZoomRenderer> {
public:
    void render() override;

protected:
    void create() override;

private:
    Ref<RenderObject> mBackground;
    Ref<RenderObject> mGrid;
};

} // namespace quellan
