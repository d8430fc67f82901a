#pragma once

#include <memory>
#include <utility>

#include "system/UI/XDisplayObject.h"

namespace quellan {

class Camera3D;
class Mesh3D;
class RenderObject;

/// The element of the tag "hook": draws a 3D object with a camera of its own in the middle of the interface. A mesh is
/// placed at the parent's pivot, moved by the hook's x and y and sized by its scale. Children are never drawn.
class XRendererHook : public XDisplayObject {
public:
    /// Sent between placing and drawing, so that a listener can turn or move the object.
    static constexpr EventType PREDRAW = "rendererHookPreDraw";

    using XDisplayObject::XDisplayObject;

    /// The hook keeps the object alive, but does not dispose it. It is drawn once there is a camera as well.
    RenderObject* extraRenderer() const { return mExtraRenderer; }
    void setExtraRenderer(RenderObject* object);
    const std::shared_ptr<Camera3D>& camera() const { return mCamera; }
    void setCamera(std::shared_ptr<Camera3D> camera) { mCamera = std::move(camera); }
    /// Whether the mesh grows with the enclosing elements.
    bool scaleable() const { return mScaleable; }
    void setScaleable(bool scaleable) { mScaleable = scaleable; }
    /// The object stays opaque while the enclosing elements fade.
    void keepOpaque() { mStaysOpaque = true; }

    bool loadAhead() override;
    void draw() override;

private:
    bool canDraw() const;
    void place(Mesh3D& mesh);
    void drawObject();

    Ref<RenderObject> mExtraRenderer;
    std::shared_ptr<Camera3D> mCamera;
    bool mScaleable = true;
    bool mStaysOpaque = false;
};

} // namespace quellan
