#pragma once

#include <vector>

#include "system/basic/Singleton.h"
#include "system/gfx/RenderObject.h"

namespace quellan {

/// The layer of the chimneys' smoke. Each emitter draws into the target that distorts the picture.
class SmokeParticleSystemContainer : public RenderObject, public Singleton<SmokeParticleSystemContainer> {
public:
    /// For the next pass only. Returns the emitter.
    RenderObject& add(RenderObject& emitter, const M3D& worldMatrix);
    void clear() { mQueue.clear(); }
    void render() override;

private:
    struct Entry {
        Weak<RenderObject> emitter;
        M3D worldMatrix;
    };

    std::vector<Entry> mQueue;
};

} // namespace quellan
