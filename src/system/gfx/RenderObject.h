#pragma once

#include <memory>
#include <utility>

#include "system/basic/SafeList.h"
#include "system/events/XEventDispatcher.h"
#include "system/math/M3D.h"

namespace quellan {

class Camera3D;

/// A node of the render tree: it draws its children in order, through its own camera if it has one. It keeps its
/// children alive but never disposes them. Visibility, alpha and the two matrices are only stored here; the nodes
/// that draw something apply them.
class RenderObject : public XEventDispatcher {
public:
    /// Sent by mesh nodes each time they render.
    static constexpr EventType DRAW_EVENT = "drawEvent";

    /// `preDraw`, `render`, `postDraw`.
    virtual void draw();
    /// Draws the children. They may leave the tree, or be disposed, while it does; and an error in one ends only that.
    virtual void render();

    /// Asks for all that the node and its children draw with, and returns whether that is there. What failed to load
    /// counts as there, since it will not come. Whatever takes the place of something visible waits for this.
    virtual bool loadAhead();

    /// The child leaves its old parent first, so `index` counts without it; it is clamped to the list.
    void addRenderChild(RenderObject* child);
    void addRenderChildAt(RenderObject* child, int index);
    /// These three leave the children's parent links as they are.
    void removeRenderChild(RenderObject* child) { mChildren.remove(child); }
    void removeRenderChildAt(int index) { mChildren.removeAt(index); }
    void removeAllRenderChildren() { mChildren.clear(); }
    void removeFromRenderParent();

    int numChildren() const { return mChildren.size(); }
    /// Null outside the list.
    RenderObject* getChildAt(int index) const { return mChildren[index]; }
    /// -1 for a node that is not a child.
    int getChildIndex(RenderObject* child) const { return mChildren.indexOf(child); }
    RenderObject* rendererParent() const { return mRendererParent.get(); }
    /// Only the link: no list of children changes.
    void setRendererParent(RenderObject* parent) { mRendererParent = parent; }

    const std::shared_ptr<Camera3D>& rendererCamera() const { return mCamera; }
    void setRendererCamera(std::shared_ptr<Camera3D> camera) { mCamera = std::move(camera); }
    /// The node's own camera or, without one, the own camera that any node handed out last. May be null.
    Camera3D* camera() const;

    bool visible() const { return mVisible; }
    virtual void setVisible(bool visible) { mVisible = visible; }
    double alpha() const { return mAlpha; }
    virtual void setAlpha(double alpha) { mAlpha = alpha; }

    M3D& transformMatrix() { return mTransformMatrix; }
    const M3D& transformMatrix() const { return mTransformMatrix; }
    void setTransformMatrix(const M3D& matrix) { mTransformMatrix = matrix; }

    double colorOffsetRed() const { return mColorMatrix.m41; }
    double colorOffsetGreen() const { return mColorMatrix.m42; }
    double colorOffsetBlue() const { return mColorMatrix.m43; }
    void setColorOffsetRed(double offset) { mColorMatrix.m41 = offset; }
    void setColorOffsetGreen(double offset) { mColorMatrix.m42 = offset; }
    void setColorOffsetBlue(double offset) { mColorMatrix.m43 = offset; }

protected:
    /// A node with state of its own sets it up before the base's `preDraw`, and undoes it after the base's `postDraw`.
    virtual void preDraw();
    virtual void postDraw();
    void onDispose() override;

    M3D mTransformMatrix;
    M3D mColorMatrix;

private:
    SafeList<Ref<RenderObject>> mChildren;
    Weak<RenderObject> mRendererParent;
    std::shared_ptr<Camera3D> mCamera;
    /// Remembered, because the camera may change or go while the children draw.
    bool mCameraPushed = false;
    bool mVisible = true;
    double mAlpha = 1;
};

} // namespace quellan
