#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <utility>

#include "system/gfx/RenderObject.h"
#include "system/math/Base3D.h"

namespace quellan {

class BaseTexture;
class MeshData;
class MeshRenderer;
struct Frustum;
struct MeshAttachment;

/// A placed instance of mesh data in the render tree, with child nodes for the data's attachments. Until its data is
/// ready, and without any, it only draws its children and sends `DRAW_EVENT`.
class Mesh3D : public RenderObject {
public:
    /// The data is applied and every attachment is complete. That may be so within `make`: whoever listens afterwards
    /// calls `checkComplete`. A node on merged data never sends it.
    static constexpr EventType MESH_COMPLETE = "Mesh3D::complete";
    static constexpr std::uint32_t WHITE = 0xFFFFFFFF;

    /// Two shared instances of the opaque pass.
    static MeshRenderer* defaultMeshRenderer();
    static MeshRenderer* defaultGlassRenderer();

    /// The scale acts on the node and its children. Without a pass, the default one draws.
    explicit Mesh3D(Ref<MeshData> data = {}, double scale = 1, Ref<MeshRenderer> pass = {});

    /// Also while it is still loading.
    MeshData* meshData() const { return mMeshData; }
    /// Applies data that is ready: takes its textures and makes its attachments.
    virtual void setMeshData(Ref<MeshData> data);
    MeshRenderer* meshRenderer() const;
    bool meshComplete() const { return mMeshDataComplete && mMeshAttachedComplete; }
    void checkComplete();
    /// Both end with `checkComplete`.
    void setMeshDataComplete(bool complete);
    void setAttachedComplete(bool complete);
    /// Makes a child for each child of a node of an attachment tree, and so on downward.
    void applyAttached(const MeshAttachment& node) { applyAttached(node, *this); }

    const std::string& name() const { return mName; }
    void setName(std::string_view name) { mName = name; }
    /// Those of the data and of all mesh nodes below.
    int triangles() const;

    Base3D& base() { return mBase; }
    const Base3D& base() const { return mBase; }
    /// Degrees about the frame's forward (x), up (y) and right (z) axes. Setting one replaces the frame's orientation.
    double rotationX() const { return mRotation.x; }
    double rotationY() const { return mRotation.y; }
    double rotationZ() const { return mRotation.z; }
    void setRotationX(double degrees) { setRotation({degrees, mRotation.y, mRotation.z}); }
    void setRotationY(double degrees) { setRotation({mRotation.x, degrees, mRotation.z}); }
    void setRotationZ(double degrees) { setRotation({mRotation.x, mRotation.y, degrees}); }
    void setRotation(const V3D& degrees);
    /// Undoes whatever has turned the frame directly.
    void updateFromRotation() { mBase.setRotation(mRotation); }
    /// Scales the node's own vertices, not its children.
    double localScale() const { return mLocalScale; }
    void setLocalScale(double scale) { mLocalScale = scale; }

    /// A multiplier, 0xAARRGGBB.
    std::uint32_t color() const { return mColor; }
    void setColor(std::uint32_t color) { mColor = color; }
    /// The paint, in the low 24 bits; white is none. It is passed on to every mesh node below.
    std::uint32_t extraColor() const { return mExtraColor; }
    void setExtraColor(std::uint32_t color);
    /// True culls the back faces, false the front ones.
    bool ccw() const { return mCCW; }
    void setCcw(bool ccw) { mCCW = ccw; }

    /// An override of 0 counts as none; the data's value is then taken, and kept.
    double ambient() const;
    void setAmbient(double value) { mAmbient = value; }
    double diffuse() const;
    void setDiffuse(double value) { mDiffuse = value; }
    double specular() const;
    void setSpecular(double value) { mSpecular = value; }
    double shininess() const;
    void setShininess(double value) { mShininess = value; }

    /// A node without a texture takes the data's, and keeps it.
    BaseTexture* texColor() const;
    void setTexColor(Ref<BaseTexture> texture) { mTexColor = std::move(texture); }
    BaseTexture* texNormal() const;
    void setTexNormal(Ref<BaseTexture> texture) { mTexNormal = std::move(texture); }
    BaseTexture* texMaterial() const;
    void setTexMaterial(Ref<BaseTexture> texture) { mTexMaterial = std::move(texture); }
    /// From the mesh's texture coordinates to the texture's place on its page.
    M3D texColorMatrix() const { return regionMatrix(texColor()); }
    M3D texNormalMatrix() const { return regionMatrix(texNormal()); }
    M3D texMaterialMatrix() const { return regionMatrix(texMaterial()); }

    bool loadAhead() override;
    void render() override;
    /// Tests the data's box at the frame's position: neither turned nor scaled, and without the parents.
    bool isFrustumVisible(const Frustum& frustum) const;
    /// The node, this or one below, with the nearest triangle on the line; both vectors are in the parent's space.
    /// Without `accurate` no triangle is tested, and so nothing is hit.
    Mesh3D* testHit(const V3D& ray, const V3D& origin, bool accurate = false);

    Ref<Mesh3D> clone() const;
    /// This node and the mesh nodes below it as an attachment tree.
    MeshAttachment createMeshDataObject() const;

protected:
    void setUp() override;
    void preDraw() override;
    void postDraw() override;

    /// Makes attachments and clones, so that a subclass gets its own kind.
    virtual Ref<Mesh3D> createMesh3D(Ref<MeshData> data, double scale, Ref<MeshRenderer> pass) const;

private:
    struct HitTest;

    static M3D regionMatrix(const BaseTexture* texture);
    /// Null where the child is of another kind.
    Mesh3D* meshChild(int index) const { return as<Mesh3D>(getChildAt(index)); }

    void showWhenReady(Ref<MeshData> data);
    void onMeshDataReady();
    void applyAttached(const MeshAttachment& node, Mesh3D& treeOwner);
    void attach(const MeshAttachment& node, Mesh3D& treeOwner);
    bool countAttachment();
    bool isAttachedBy(const MeshData& data) const;
    void onAttachmentComplete(XEvent& event);
    void findHit(HitTest& test, const M3D& parent);

    Ref<MeshData> mMeshData;
    mutable Ref<MeshRenderer> mMeshRenderer;
    /// For an attachment, the node whose file holds the tree that it comes from.
    Weak<Mesh3D> mTreeOwner;
    int mAttachmentCount = 0;
    bool mMeshDataComplete = false;
    bool mMeshAttachedComplete = false;
    int mMeshMissingAttachedCount = 0;

    std::string mName;
    Base3D mBase;
    V3D mRotation;
    double mLocalScale = 1;
    std::uint32_t mColor = WHITE;
    std::uint32_t mExtraColor = WHITE;
    bool mCCW = true;
    mutable double mAmbient = 0;
    mutable double mDiffuse = 0;
    mutable double mSpecular = 0;
    mutable double mShininess = 0;
    mutable Ref<BaseTexture> mTexColor;
    mutable Ref<BaseTexture> mTexNormal;
    mutable Ref<BaseTexture> mTexMaterial;
};

} // namespace quellan
