#pragma once

#include <cstddef>
#include <cstdint>
#include <span>
#include <string>
#include <string_view>
#include <utility>

#include "system/events/XEventDispatcher.h"
#include "system/gfx/mesh/MeshFile.h"

namespace quellan {

class BaseTexture;
class IndexBuffer;
class VertexBuffer;

/// A loaded mesh file: the buffers, material and attachments that all nodes showing it share. The asset cache keeps
/// one for each path. A file that is missing or bad is logged, and its data never becomes ready.
///
/// Merged data bakes its attachments into its own buffers as it loads, so that the assembly draws in one call. Only
/// the parts that are ready at that moment get in.
class MeshData : public XEventDispatcher {
public:
    static constexpr EventType MESH_DATA_READY = "MeshData::meshDataReady";

    explicit MeshData(std::string_view path, bool merge = false);

    /// Fetches the file and loads it.
    void loadFromFile(std::string_view path);
    /// Takes the bytes of a mesh file. Throws `FormatError`, and changes nothing, when they are not sound.
    void loadCompressed(ByteView file) { load(readMeshFile(file)); }
    void load(MeshFile file);
    /// Builds the buffers and is ready.
    void setMeshData(const MeshGeometry& geometry, bool calcSize = true);
    /// The file that holds this data, with the given attachments.
    Bytes fetchData(const MeshAttachment& attachments) const;

    const std::string& fileName() const { return mFileName; }
    bool merged() const { return mMerge; }
    bool ready() const { return mMeshDataReady; }
    /// Its file is missing or bad. That has been logged.
    bool failed() const { return mFailed; }

    /// How many are to be drawn.
    int triangles() const { return mTriangles; }
    int stride() const { return MeshVertex::STRIDE; }
    /// Null until ready.
    VertexBuffer* vertexBuffer() const { return mVertexBuffer; }
    IndexBuffer* indexBuffer() const { return mIndexBuffer; }
    /// The buffers' own copies; empty until ready.
    std::span<const float> vertexData() const;
    std::span<const std::uint16_t> indexData() const;

    /// In model units; NaN until known.
    const MeshBounds& bounds() const { return mBounds; }
    double minX() const { return mBounds.min.x; }
    double maxX() const { return mBounds.max.x; }
    double minY() const { return mBounds.min.y; }
    double maxY() const { return mBounds.max.y; }
    double minZ() const { return mBounds.min.z; }
    double maxZ() const { return mBounds.max.z; }

    const MeshAttachment& attachedMeshData() const { return mAttachedMeshData; }
    M3D& textureMatrix() { return mTextureMatrix; }

    /// A load that ends later overwrites the material and the names with the file's.
    double ambient() const { return mMaterial.ambient; }
    void setAmbient(double value) { mMaterial.ambient = value; }
    double diffuse() const { return mMaterial.diffuse; }
    void setDiffuse(double value) { mMaterial.diffuse = value; }
    double specular() const { return mMaterial.specular; }
    void setSpecular(double value) { mMaterial.specular = value; }
    double shininess() const { return mMaterial.shininess; }
    void setShininess(double value) { mMaterial.shininess = value; }

    const std::string& texColorName() const { return mMaterial.colorTexture; }
    void setTextureFile(std::string_view path) { mMaterial.colorTexture = path; }
    const std::string& texNormalName() const { return mMaterial.normalTexture; }
    void setNormalFile(std::string_view path) { mMaterial.normalTexture = path; }
    const std::string& texMaterialName() const { return mMaterial.materialTexture; }
    void setMaterialFile(std::string_view path) { mMaterial.materialTexture = path; }

    /// The texture that was set, or else the asset cache's for the name; without a name, the dummy.
    BaseTexture* texColor() const;
    void setTexColor(Ref<BaseTexture> texture) { mTexColor = std::move(texture); }
    BaseTexture* texNormal() const;
    void setTexNormal(Ref<BaseTexture> texture) { mTexNormal = std::move(texture); }
    BaseTexture* texMaterial() const;
    void setTexMaterial(Ref<BaseTexture> texture) { mTexMaterial = std::move(texture); }

protected:
    void onDispose() override;

private:
    void onFetched(const Bytes& file);
    /// Appends the meshes below a node of the tree, depth first.
    void merge(const MeshAttachment& node, const M3D& parent, MeshGeometry& assembly) const;
    MeshGeometry geometry() const;

    std::string mFileName;
    bool mMerge;
    bool mMeshDataReady = false;
    bool mFailed = false;
    int mTriangles = 0;
    /// The buffers have at least one entry each, even for an empty mesh.
    std::size_t mVertexCount = 0;
    std::size_t mIndexCount = 0;
    Ref<VertexBuffer> mVertexBuffer;
    Ref<IndexBuffer> mIndexBuffer;
    MeshMaterial mMaterial;
    Ref<BaseTexture> mTexColor;
    Ref<BaseTexture> mTexNormal;
    Ref<BaseTexture> mTexMaterial;
    MeshBounds mBounds;
    M3D mTextureMatrix;
    MeshAttachment mAttachedMeshData;
};

} // namespace quellan
