#pragma once

#include "system/basic/Singleton.h"
#include "system/gfx/Renderer.h"

namespace quellan {

class BaseTexture;

/// The glowing lights of vehicles. Each flare is drawn once, by the next `draw`, and then forgotten.
class FlareRenderer : public Renderer, public Singleton<FlareRenderer> {
public:
    static constexpr int MAX_FLARES = 256;
    static constexpr int NO_SLOT = -1;

    /// The flare is largest for a camera that looks along `direction`, and vanishes towards the side. Returns its
    /// slot; once all are taken, further flares are dropped.
    int addFlare(const V3D& position, const V3D& direction, double size = 1);
    void setFlare(int slot, const V3D& position, const V3D& direction, double size = 1);

    void draw() override;

protected:
    void create() override;

private:
    Ref<BaseTexture> mTex;
    int mCount = 0;
};

} // namespace quellan
