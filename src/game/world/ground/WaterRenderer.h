#pragma once

#include <cstdint>

#include "game/world/EraPass.h"

namespace quellan {

class BaseTexture;

/// The sea: a plane at height 0 that travels with the view and mirrors the sky. It is blended by the weight that the
/// terrain has left in the target's alpha, so it needs no shore line. In the eras that have a sea, their sky also
/// becomes what meshes reflect.
class WaterRenderer : public EraPass {
protected:
    void create() override;
    bool adoptLook(const WorldSettings& look) override;
    void drawActive() override;

private:
    Ref<BaseTexture> mNormalTex;
    std::uint32_t mColor = 0;
};

} // namespace quellan
