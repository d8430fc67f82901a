// A node's share of the draw pass, and the texture and renderer that it draws with.
#include <algorithm>
#include <optional>
#include <string_view>
#include <utility>

#include "support/Log.h"
#include "system/UI/XDisplayObject.h"
#include "system/UI/XUIManager.h"
#include "system/UI/animation/XAnimation.h"
#include "system/UI/rendering/XUIRendererRT.h"
#include "system/gfx/RenderManager.h"
#include "system/gfx/texture/BaseTexture.h"

namespace quellan {
namespace {

/// An empty scissor reaches the GPU as a single pixel.
bool scissorLeavesRoom(const RenderManager& manager) {
    const std::optional<Rectangle>& scissor = manager.getScissorRectangle();
    return !scissor || (scissor->width > 1 && scissor->height > 1);
}

} // namespace

// Pushes this node's transform, colour, alpha and clip, draws itself and then its children on top,
// and takes everything back. The shared manager must leave as it came, or the next sibling would
// inherit this node's settings.
void XDisplayObject::draw() {
    if (!mVisible) {
        return;
    }
    RenderManager& manager = RenderManager::instance();
    // A copy, since the manager's matrix is overwritten below and has to be restored at the end.
    const M3D parentTransform = manager.translationMatrix();
    // Done before the early return, so that a node with nothing to draw still has a current matrix
    // for converting points.
    recordGlobalTransform(parentTransform);
    if (!mRenderer && mChildren.empty()) {
        return;
    }
    manager.translationMatrix() = mGlobalTransformMatrix;
    const bool colored = pushColor(manager);
    manager.pushAlpha(animatedAlpha());
    const bool clipped = pushClip(manager);

    // Only the node's own drawing is skipped when the clip leaves no room. The children still run
    // and record their transforms.
    if (mRenderer && scissorLeavesRoom(manager)) {
        mRenderer->draw();
    }
    if (!mChildren.empty()) {
        mChildren.forEach([](XDisplayObject& child) { child.draw(); });
    }

    // The clip and the colour are popped only if they were pushed; an unmatched pop would remove
    // an ancestor's entry.
    if (clipped) {
        manager.popScissorRectangle();
    }
    manager.popAlpha();
    if (colored) {
        manager.popColorMatrix();
    }
    manager.translationMatrix() = parentTransform;
}

void XDisplayObject::recordGlobalTransform(const M3D& parentTransform) {
    // The local offset used below is only right once the box has been calculated.
    if (mBoundsDirty) {
        bounds();
    }
    mDrawn = true;
    // The local transform only scales and moves, which spares nearly every element a full matrix product.
    M3D& global = mGlobalTransformMatrix = parentTransform;
    // The offset has to be added before the scale is multiplied in, because it is measured in the
    // parent's units. With a parent scale of 2 at 100 and an offset of 10, the origin lands at
    // 120, whatever this node's own scale is.
    global.m41 += mLocalOffset.x * global.m11 + mLocalOffset.y * global.m21;
    global.m42 += mLocalOffset.x * global.m12 + mLocalOffset.y * global.m22;
    global.m11 *= mScaleX;
    global.m12 *= mScaleX;
    global.m21 *= mScaleY;
    global.m22 *= mScaleY;

    if (!mAnimations.empty()) {
        mAnimations.forEachReversed([&](XAnimation& animation) { global.prepend(animation.getCurrentTransform()); });
    }
    if (mTransformMatrix) {
        global.prepend(*mTransformMatrix);
    }
    // Prepended last, so the rotation acts on the node's points before the transform matrix, the
    // animations and the scale do.
    if (mRotationMatrix) {
        global.prepend(*mRotationMatrix);
    }
}

// Returns whether a matrix was pushed, and the caller must pop exactly then. A node without a
// colour matrix or animations simply keeps its parent's colours.
bool XDisplayObject::pushColor(RenderManager& manager) {
    if (!mColorMatrix && mAnimations.empty()) {
        return false;
    }
    manager.pushColorMatrix();
    M3D& color = manager.colorMatrix();
    if (mColorMatrix) {
        color.prepend(*mColorMatrix);
    }
    mAnimations.forEachReversed([&](XAnimation& animation) { color.prepend(animation.getCurrentColor()); });
    return true;
}

// Multiplies the node's alpha by that of its animations: 0.5 with animations at 0.5 and 0.8 gives
// 0.2.
double XDisplayObject::animatedAlpha() {
    double factor = 1;
    if (!mAnimations.empty()) {
        mAnimations.forEachReversed([&](XAnimation& animation) { factor *= animation.getCurrentAlpha(); });
    }
    return factor * mAlpha;
}

// The area that hit testing accepts: the clip rectangle's size, from the box's corner. Rotation is left out.
bool XDisplayObject::pushClip(RenderManager& manager) {
    if (!mClip) {
        return false;
    }
    const Point first = boxToCanvas({0, 0});
    const Point second = boxToCanvas({clipRect()->width, clipRect()->height});
    // A negative scale swaps the corners. With x running from 300 to 200, the minimum and the
    // absolute difference still give a rectangle at 200 that is 100 wide.
    const Rectangle onCanvas{std::min(first.x, second.x), std::min(first.y, second.y), std::abs(second.x - first.x),
                             std::abs(second.y - first.y)};
    manager.pushScissorRectangle(XUIManager::instance().scaleRectangleToScreen(onCanvas));
    return true;
}

// Tells whether the textures of this node and its visible descendants are loaded. Hidden children
// count as complete and are not asked to load.
bool XDisplayObject::loadAhead() {
    bool complete = !mTexture || mTexture->loadAhead();
    // The call stands before "&& complete" on purpose: the other way round, the first unfinished
    // child would keep its later siblings from starting to load.
    mChildren.forEach([&](XDisplayObject& child) { complete = (!child.visible() || child.loadAhead()) && complete; });
    return complete;
}

void XDisplayObject::setTexture(Ref<BaseTexture> texture) {
    // Must happen while the member still holds the old texture, or its ready event would go on
    // reaching this node.
    releaseXEventListener(mTexture, BaseTexture::READY_EVENT, &XDisplayObject::onTextureReady);
    mTexture = std::move(texture);
    if (!mTexture) {
        return;
    }
    mVertexDirty = true;
    if (!mTexture->ready()) {
        // Registered before the request, so that an event sent during the request itself is not
        // missed.
        registerXEventListener(mTexture, BaseTexture::READY_EVENT, &XDisplayObject::onTextureReady);
        mTexture->request();
    }
}

void XDisplayObject::onTextureReady() {
    // One notice is enough, so the listener goes as soon as it has fired.
    releaseXEventListener(mTexture, BaseTexture::READY_EVENT, &XDisplayObject::onTextureReady);
    invalidateChildren();
}

void XDisplayObject::setRenderer(Ref<XUIRenderer> renderer) {
    mRenderer = std::move(renderer);
    mVertexDirty = true;
}

// Makes sure that the node has a renderer for this texture: creates one if there is none, keeps
// one that already uses the texture, and otherwise takes what replace() returns.
XDisplayObject* XDisplayObject::requestRenderDisplayObject(BaseTexture* texture) {
    if (!mRenderer) {
        mRenderer = makeRenderer(texture);
    } else if (mRenderer->texture() != texture) {
        mRenderer = mRenderer->replace(texture);
    }
    return this;
}

Ref<XUIRenderer> XDisplayObject::makeRenderer(BaseTexture* texture) {
    if (mRendererClass == XUIRendererRT::CLASS_NAME) {
        return make<XUIRendererRT>(texture);
    }
    return make<XUIRenderer>(texture);
}

void XDisplayObject::releaseRenderer() {
    kill(mRenderer);
    mChildren.forEach([](XDisplayObject& child) { child.releaseRenderer(); });
}

// Accepts a single name. Any other is logged and leaves the current renderer and class as they
// are.
void XDisplayObject::setRendererClass(std::string_view name) {
    if (name != XUIRendererRT::CLASS_NAME) {
        logWarning("There is no renderer class \"{}\"", name);
        return;
    }
    mRendererClass = name;
    kill(mRenderer);
    // The new renderer starts without a texture; requestRenderDisplayObject() supplies one later.
    // mRendererClass has to be set by now, as makeRenderer() reads it.
    setRenderer(makeRenderer(nullptr));
}

} // namespace quellan
