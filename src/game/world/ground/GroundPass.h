#pragma once

// What the passes that draw the ground, or draw onto it, have in common. For their source files.

#include "system/gfx/Pass.h"

namespace quellan {

/// Writes the vertex constants that ground.glsl declares: the camera's matrix and the world's light.
void setGroundConstants();

/// The GPU state of a decal for as long as this lives. Decals write no depth, and leave the target's alpha alone,
/// because the terrain keeps the weight of the water there.
class DecalState {
public:
    explicit DecalState(Compare depth, Blend source = Blend::SOURCE_ALPHA,
                        Blend destination = Blend::ONE_MINUS_SOURCE_ALPHA);
    DecalState(const DecalState&) = delete;
    DecalState& operator=(const DecalState&) = delete;
    ~DecalState();
};

/// The buffers of a pool that takes this many triangles of `Injection`s.
Ref<VertexBuffer> makeVertexPool(int triangles, int stride);
Ref<IndexBuffer> makeIndexPool(int triangles);
/// Up to the end of the pool's last block. The gaps before it hold zeros, which draw nothing.
int pooledTriangles(IndexBuffer& pool);

} // namespace quellan
