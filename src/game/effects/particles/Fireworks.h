#pragma once

#include <memory>
#include <utility>

#include "system/gfx/Renderer.h"
#include "system/math/Base3D.h"

namespace quellan {

class BaseTexture;

/// Ten bursts of sparks that explode over and over above a frame. It disposes itself in the first draw after its time.
class Fireworks : public Renderer {
public:
    explicit Fireworks(double milliseconds = 60000, double scale = 6) : mDuration(milliseconds), mScale(scale) {}

    /// It stands at the origin until it is given a frame to follow.
    void setBase(std::shared_ptr<const Base3D> base) { mBase = std::move(base); }

    void draw() override;

protected:
    void create() override;

private:
    void writeBurst(int firstSpark);
    void drawSparks();

    double mDuration;
    double mScale;
    double mEndTimer = 0;
    Ref<BaseTexture> mTex;
    std::shared_ptr<const Base3D> mBase;
};

} // namespace quellan
