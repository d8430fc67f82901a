/*
 * Places mesh data in the render tree and builds child nodes for the attachments that the data
 * lists. Data that is not ready is awaited through an event; then `setMeshData` takes its textures
 * and, unless it is merged, makes the children, whose files may bring attachments of their own.
 * Completion runs back up the tree: a parent counts the children that are still incomplete, and is
 * complete itself once its data is applied and that count is 0. In drawing, the matrices that
 * `preDraw` pushes hold for the node and its children until `postDraw` pops them.
 */
#include "system/gfx/mesh/Mesh3D.h"

#include <fmt/core.h>

#include <cmath>
#include <utility>

#include "support/Log.h"
#include "system/gfx/RenderManager.h"
#include "system/gfx/mesh/MeshData.h"
#include "system/gfx/mesh/MeshRenderer.h"
#include "system/gfx/texture/BaseTexture.h"
#include "system/load/LoadingManager.h"
#include "system/math/Frustum.h"

namespace quellan {
namespace {

/// Below one mesh. Each attached file may attach others, so a few small ones could multiply into millions.
constexpr int MAX_ATTACHMENTS = 1000;

/// What all mesh nodes have in common.
struct AllMeshes : BaseObject, Singleton<AllMeshes> {
    // Fills the caller's field on the first request, so that later requests share the same pass.
    MeshRenderer* ensure(Ref<MeshRenderer>& pass) {
        if (!pass) {
            pass = registerObject(make<MeshRenderer>());
        }
        return pass;
    }

    Ref<MeshRenderer> meshRenderer;
    Ref<MeshRenderer> glassRenderer;
    int count = 0;
};

// NaN counts as unset, as 0 does. The inherited value is stored in `own`, so the node keeps it
// even when it is given other data.
double ownOrInherited(double& own, const MeshData* data, double (MeshData::*inherited)() const) {
    if ((own == 0 || std::isnan(own)) && data) {
        own = (data->*inherited)();
    }
    return own;
}

BaseTexture* ownOrInherited(Ref<BaseTexture>& own, const MeshData* data, BaseTexture* (MeshData::*inherited)() const) {
    if (!own && data) {
        own = (data->*inherited)();
    }
    return own;
}

} // namespace

MeshRenderer* Mesh3D::defaultMeshRenderer() {
    return AllMeshes::instance().ensure(AllMeshes::instance().meshRenderer);
}

MeshRenderer* Mesh3D::defaultGlassRenderer() {
    return AllMeshes::instance().ensure(AllMeshes::instance().glassRenderer);
}

Mesh3D::Mesh3D(Ref<MeshData> data, double scale, Ref<MeshRenderer> pass)
    : mMeshData(std::move(data)), mMeshRenderer(std::move(pass)) {
    mTransformMatrix = M3D::createScaleMatrix(scale, scale, scale);
}

void Mesh3D::setUp() {
    RenderObject::setUp();
    mName = fmt::format("mesh {}", ++AllMeshes::instance().count);
    showWhenReady(mMeshData);
}

MeshRenderer* Mesh3D::meshRenderer() const {
    // Not before it is needed, so that meshes can be made without a GPU.
    if (!mMeshRenderer && valid()) {
        mMeshRenderer = defaultMeshRenderer();
    }
    return mMeshRenderer;
}

// Data that is ready is applied within this call, so the node may already be complete when it
// returns.
void Mesh3D::showWhenReady(Ref<MeshData> data) {
    mMeshData = std::move(data);
    if (mMeshData && mMeshData->ready()) {
        setMeshData(mMeshData);
    } else {
        registerXEventListener(mMeshData.get(), MeshData::MESH_DATA_READY, &Mesh3D::onMeshDataReady);
    }
}

void Mesh3D::onMeshDataReady() {
    setMeshData(mMeshData);
}

void Mesh3D::setMeshData(Ref<MeshData> data) {
    // The listener comes off the old data before the member changes, so that a late event from it
    // cannot reach this node.
    releaseXEventListener(mMeshData.get(), MeshData::MESH_DATA_READY, &Mesh3D::onMeshDataReady);
    mMeshData = std::move(data);
    if (!mMeshData) {
        return;
    }
    // These replace textures set on the node earlier, so a texture of its own has to be set after
    // the data is applied.
    mTexColor = mMeshData->texColor();
    mTexNormal = mMeshData->texNormal();
    mTexMaterial = mMeshData->texMaterial();
    if (!mMeshData->merged()) {
        applyAttached(mMeshData->attachedMeshData());
    }
    // On the first data, this flag is still false during `applyAttached`, so `MESH_COMPLETE`
    // cannot go out before both parts are done.
    setMeshDataComplete(true);
}

void Mesh3D::applyAttached(const MeshAttachment& node, Mesh3D& treeOwner) {
    for (const MeshAttachment& child : node.children) {
        attach(child, treeOwner);
    }
    // With three children of which one is still loading, the count is 1, and
    // `onAttachmentComplete` finishes the work later.
    setAttachedComplete(mMeshMissingAttachedCount == 0);
}

void Mesh3D::attach(const MeshAttachment& node, Mesh3D& treeOwner) {
    // Counted before the file is requested, so a refused attachment loads nothing.
    if (!treeOwner.countAttachment()) {
        return;
    }
    const Ref<MeshData> data = LoadingManager::instance().getMeshData(node.file);
    // Ends cycles: if a attaches b and b attaches a, the second a is found here by way of b's
    // owner, and is left out.
    if (treeOwner.isAttachedBy(*data)) {
        logWarning("The mesh {} attaches itself", node.file);
        return;
    }

    // Made without data, because ready data would build the child's own attachments at once, and
    // those need the owner and the extra colour that are set first.
    const Ref<Mesh3D> child = createMesh3D(nullptr, 1, nullptr);
    child->mTreeOwner = &treeOwner;
    child->mExtraColor = mExtraColor;
    child->mLocalScale = node.scale;
    child->mName = node.file;
    child->mBase.pos = node.pos;
    child->setRotation(node.rotation);
    addRenderChild(child);

    // A child gets attachments from two sides: from its own file, and from this tree.
    child->showWhenReady(data);
    // Called even for a node without children, as it also marks the attached part complete, which
    // merged data does not do in `setMeshData`.
    child->applyAttached(node, treeOwner);
    // A child that is complete by now has already sent its event, so only the others are counted
    // and listened to.
    if (!child->meshComplete()) {
        ++mMeshMissingAttachedCount;
        registerXEventListener(*child, MESH_COMPLETE, &Mesh3D::onAttachmentComplete);
    }
}

/// False once the mesh that all of them come from has had its share.
bool Mesh3D::countAttachment() {
    // The count is kept at the top of the chain of owners, so one limit holds for the whole tree.
    if (mTreeOwner) {
        return mTreeOwner->countAttachment();
    }
    // True just once, at attachment 1001, so the warning is logged a single time however many more
    // are refused.
    if (mAttachmentCount++ == MAX_ATTACHMENTS) {
        logWarning("The mesh {} has too many attachments", mMeshData ? mMeshData->fileName() : mName);
    }
    return mAttachmentCount <= MAX_ATTACHMENTS;
}

/// Whether this node shows the data, or comes, from file to file, out of one that does.
bool Mesh3D::isAttachedBy(const MeshData& data) const {
    return mMeshData == &data || (mTreeOwner && mTreeOwner->isAttachedBy(data));
}

void Mesh3D::onAttachmentComplete(XEvent& event) {
    // `checkComplete` can send the event again, so the listener is dropped first and the child is
    // not counted off twice.
    releaseXEventListener(event.target, MESH_COMPLETE, &Mesh3D::onAttachmentComplete);
    setAttachedComplete(--mMeshMissingAttachedCount == 0);
}

void Mesh3D::setMeshDataComplete(bool complete) {
    mMeshDataComplete = complete;
    checkComplete();
}

void Mesh3D::setAttachedComplete(bool complete) {
    mMeshAttachedComplete = complete;
    checkComplete();
}

void Mesh3D::checkComplete() {
    if (meshComplete()) {
        dispatchSimpleXEvent(MESH_COMPLETE);
    }
}

int Mesh3D::triangles() const {
    int count = mMeshData ? mMeshData->triangles() : 0;
    for (int i = 0; i < numChildren(); ++i) {
        if (const Mesh3D* child = meshChild(i)) {
            count += child->triangles();
        }
    }
    return count;
}

void Mesh3D::setRotation(const V3D& degrees) {
    mRotation = degrees;
    updateFromRotation();
}

void Mesh3D::setExtraColor(std::uint32_t color) {
    mExtraColor = color;
    for (int i = 0; i < numChildren(); ++i) {
        if (Mesh3D* child = meshChild(i)) {
            child->setExtraColor(color);
        }
    }
}

double Mesh3D::ambient() const {
    return ownOrInherited(mAmbient, mMeshData, &MeshData::ambient);
}

double Mesh3D::diffuse() const {
    return ownOrInherited(mDiffuse, mMeshData, &MeshData::diffuse);
}

double Mesh3D::specular() const {
    return ownOrInherited(mSpecular, mMeshData, &MeshData::specular);
}

double Mesh3D::shininess() const {
    return ownOrInherited(mShininess, mMeshData, &MeshData::shininess);
}

BaseTexture* Mesh3D::texColor() const {
    return ownOrInherited(mTexColor, mMeshData, &MeshData::texColor);
}

BaseTexture* Mesh3D::texNormal() const {
    return ownOrInherited(mTexNormal, mMeshData, &MeshData::texNormal);
}

BaseTexture* Mesh3D::texMaterial() const {
    return ownOrInherited(mTexMaterial, mMeshData, &MeshData::texMaterial);
}

M3D Mesh3D::regionMatrix(const BaseTexture* texture) {
    if (!texture) {
        return M3D::IDENTITY;
    }
    const Rectangle region = texture->texCords();
    // For a region at x 0.5 with width 0.25, the coordinate 1 becomes 1 * 0.25 + 0.5 = 0.75.
    return {.m11 = region.width, .m41 = region.x, .m22 = region.height, .m42 = region.y};
}

void Mesh3D::preDraw() {
    RenderManager& manager = RenderManager::instance();
    manager.pushColorMatrix();
    manager.colorMatrix() *= mColorMatrix;
    manager.pushTranslationMatrix();
    manager.translationMatrix().prepend(mTransformMatrix * mBase.transposedMatrix());
    RenderObject::preDraw();
}

bool Mesh3D::loadAhead() {
    bool complete = RenderObject::loadAhead();
    if (!mMeshData || !mMeshData->ready()) {
        // Failed data counts as complete, so a file that cannot be loaded does not hold up whoever
        // waits for this node.
        return complete && (!mMeshData || mMeshData->failed());
    }
    for (BaseTexture* texture : {texColor(), texNormal(), texMaterial()}) {
        // The texture's call stands before `complete`, so that each one starts to load even when
        // an earlier one is not finished.
        complete = (!texture || texture->loadAhead()) && complete;
    }
    return complete;
}

void Mesh3D::render() {
    if (!visible()) {
        return;
    }
    if (mMeshData && mMeshData->ready()) {
        meshRenderer()->renderMesh(*this, *mMeshData);
    }
    dispatchSimpleXEvent(DRAW_EVENT);
    RenderObject::render();
}

// Undoes `preDraw` in reverse order: the base class first, then the translation matrix, then the
// colour matrix.
void Mesh3D::postDraw() {
    RenderObject::postDraw();
    RenderManager& manager = RenderManager::instance();
    manager.popTranslationMatrix();
    manager.popColorMatrix();
}

bool Mesh3D::isFrustumVisible(const Frustum& frustum) const {
    // Without data there is no box to test, and the node counts as visible.
    return !mMeshData || frustum.contains(mBase.pos + mMeshData->bounds().min, mBase.pos + mMeshData->bounds().max);
}

Ref<Mesh3D> Mesh3D::createMesh3D(Ref<MeshData> data, double scale, Ref<MeshRenderer> pass) const {
    return make<Mesh3D>(std::move(data), scale, std::move(pass));
}

// Children are not copied: the copy makes its own from the data's attachments. Colour, material
// values and textures set on this node are not carried over.
Ref<Mesh3D> Mesh3D::clone() const {
    // The constructor scales all three axes alike, so `m11` alone gives the scale back.
    Ref<Mesh3D> copy = createMesh3D(mMeshData, mTransformMatrix.m11, mMeshRenderer);
    copy->mBase = mBase;
    copy->mRotation = mRotation;
    copy->mLocalScale = mLocalScale;
    // Goes through the setter because the copy may already have attachments, which need the paint
    // too.
    copy->setExtraColor(mExtraColor);
    return copy;
}

MeshAttachment Mesh3D::createMeshDataObject() const {
    // A node without data gets an empty file name.
    MeshAttachment node{mMeshData ? mMeshData->fileName() : "", mLocalScale, mBase.pos, mRotation, {}, mName};
    for (int i = 0; i < numChildren(); ++i) {
        if (const Mesh3D* child = meshChild(i)) {
            node.children.push_back(child->createMeshDataObject());
        }
    }
    return node;
}

} // namespace quellan
