#pragma once

#include "system/basic/Singleton.h"
#include "system/gfx/RenderObject.h"

namespace quellan {

class BarrelRenderer;
class RenderTexture;

/// The frame around every 3D mode. Its children are the mode's scene (always first), the node that puts the scene on
/// the screen, and the interface. It outlives the world.
class ViewRenderer : public RenderObject, public Singleton<ViewRenderer> {
public:
    /// With a target, the view is drawn once for each eye of a stereo viewer, side by side. Null switches that off.
    void setRenderTarget(RenderTexture* target);
    RenderTexture* renderTarget() const { return mRenderTarget; }

    /// Puts the mode's scene in the place of the one before.
    void showScene(RenderObject& scene);

    void draw() override;

private:
    void drawEye(bool left);

    Weak<RenderObject> mScene;
    Ref<RenderTexture> mRenderTarget;
    Ref<BarrelRenderer> mBarrel;
};

} // namespace quellan
