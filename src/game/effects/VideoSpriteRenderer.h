#pragma once

#include "system/gfx/Renderer.h"

namespace quellan {

class BaseTexture;

/// An upright screen in the world whose video lightens what lies behind it. All of them show the same video.
class VideoSpriteRenderer : public Renderer {
public:
    /// At a scale of 1 it is 4 units wide and 3 high; its middle is 4 units above `position`.
    explicit VideoSpriteRenderer(const V3D& position, double scale = 10);

    double scale() const { return mScale; }
    void setScale(double scale) { mScale = scale; }
    /// Only stored.
    double repeats() const { return mRepeats; }
    void setRepeats(double repeats) { mRepeats = repeats; }
    M3D& transform() { return mTransform; }
    void setTransform(const M3D& transform) { mTransform = transform; }

    /// Draws nothing until the video has a frame.
    void draw() override;

protected:
    void create() override;

private:
    Ref<BaseTexture> mVideo;
    double mScale;
    double mRepeats = 1;
    M3D mTransform;
};

} // namespace quellan
