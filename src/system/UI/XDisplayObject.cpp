// A node's life: set-up, the update pass, reuse and disposal.
#include "system/UI/XDisplayObject.h"

#include <utility>

#include "system/UI/XLibraryManager.h"
#include "system/UI/animation/XHighlightAnimation.h"
#include "system/UI/rendering/XUIRenderer.h"
#include "system/gfx/texture/BaseTexture.h"
#include "system/locale/Loca.h"

namespace quellan {

XDisplayObject::XDisplayObject(XLibrary* context, LayoutRef tag) : mContext(context), mTag(std::move(tag)) {}

XDisplayObject::~XDisplayObject() = default;

void XDisplayObject::setUp() {
    XEventDispatcher::setUp();
    // Read here and not in the constructor, where the virtual readXML would not yet reach a
    // subclass's override. Taking the tag out of the field means that it is read once.
    if (const LayoutRef tag = std::exchange(mTag, nullptr)) {
        readXML(*tag);
    }
}

XLibrary& XDisplayObject::context() const {
    XLibrary* library = mContext.get();
    return library ? *library : XLibraryManager::instance();
}

void XDisplayObject::setContext(XLibrary* context) {
    mContext = context;
}

void XDisplayObject::moveToContext(XLibrary* context) {
    const XLibrary* former = mContext;
    if (former == context) {
        return;
    }
    mContext = context;
    for (XDisplayObject* child : mChildren) {
        // A child with another context is skipped together with everything below it.
        if (child->mContext.refersTo(former)) {
            child->moveToContext(context);
        }
    }
}

std::string XDisplayObject::translate(std::string_view key, const std::vector<Value>& params) {
    return Loca::translate(key, params);
}

void XDisplayObject::invalidate() {
    mDirty = mBoundsDirty = true;
}

void XDisplayObject::invalidateChildren() {
    mDirty = mBoundsDirty = mVertexDirty = true;
    mChildren.forEach([](XDisplayObject& child) { child.invalidateChildren(); });
}

void XDisplayObject::update() {
    if (mTurnWait && mTurnWait->isOver(*this)) {
        replaceSiblings();
    }
    // Comes before the marks are tested, because a new renderer sets mVertexDirty and gets its
    // vertices in this same update.
    if (mTexture) {
        attachRenderer();
    }
    if (mDirty || mBoundsDirty || mVertexDirty) {
        applyMarks();
    }
    if (!mChildren.empty()) {
        mChildren.forEach([](XDisplayObject& child) { child.update(); });
    }
}

void XDisplayObject::attachRenderer() {
    if (!mRenderer || mRenderer->texture() != mTexture.get()) {
        requestRenderDisplayObject(mTexture.get());
        mVertexDirty = true;
    }
}

void XDisplayObject::applyMarks() {
    bounds();
    // Runs before mVertexDirty and mDirty are tested, so marks that it sets still count in this
    // pass.
    calc();
    if (mVertexDirty) {
        updateVertices();
        mVertexDirty = false;
    }
    if (std::exchange(mDirty, false)) {
        // Marks one level only: update visits the children next, and each then passes the mark on
        // to its own. A change therefore reaches the leaves within one pass.
        mChildren.forEach([](XDisplayObject& child) { child.invalidate(); });
    }
}

void XDisplayObject::recycle() {
    // The texture stays, so the next update after reuse attaches a renderer again.
    releaseRenderer();
    XEventDispatcher::recycle();
}

void XDisplayObject::onPoolRecreate() {
    invalidateChildren();
}

void XDisplayObject::onDispose() {
    removeFromParent();
    if (mOverElement) {
        onOut();
    }
    // The default argument disposes the children too, so the whole subtree goes with this node.
    removeChildren();
    if (mDrag) {
        endDrag();
    }
    XEventDispatcher::onDispose();
    releaseRenderer();
    mTexture = nullptr;
}

} // namespace quellan
