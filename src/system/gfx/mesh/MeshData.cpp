/*
 * Turns a mesh file into vertex and index buffers and answers for its textures and geometry.
 * loadFromFile starts a fetch; when that ends, onFetched has the bytes parsed, and load takes over
 * material and attachments, merges the attached meshes if asked to, and hands the geometry to
 * setMeshData. That builds the buffers, sets mMeshDataReady and sends MESH_DATA_READY. The same
 * flag guards vertexData and indexData, which give empty spans before loading and after disposal.
 */
#include "system/gfx/mesh/MeshData.h"

#include <cstddef>
#include <cstdint>
#include <memory>
#include <string_view>
#include <utility>
#include <vector>

#include "support/Log.h"
#include "support/Records.h"
#include "system/gfx/buffer/IndexBuffer.h"
#include "system/gfx/buffer/VertexBuffer.h"
#include "system/gfx/texture/Texture2D.h"
#include "system/load/ByteArrayLoader.h"
#include "system/load/LoadingManager.h"
#include "system/utils/Globals.h"
#include "system/utils/Utils.h"

namespace quellan {
namespace {

constexpr V3D UNKNOWN_CORNER{NOT_A_NUMBER, NOT_A_NUMBER, NOT_A_NUMBER};
/// Some small meshes come padded to exactly this many triangles, with ones that have no area.
constexpr std::size_t PADDED_TRIANGLES = 170;

int countTriangles(const std::vector<std::uint16_t>& indices) {
    const std::size_t count = indices.size() / 3;
    // Only a mesh of exactly 170 triangles is searched. The first triangle with three equal
    // indices ends the drawn part: found at position 12, it leaves 12 triangles, and whatever
    // follows it is not drawn.
    for (std::size_t i = 0; count == PADDED_TRIANGLES && i < count; ++i) {
        if (indices[3 * i] == indices[3 * i + 1] && indices[3 * i] == indices[3 * i + 2]) {
            return static_cast<int>(i);
        }
    }
    return static_cast<int>(count);
}

/// Files name their textures as the artist saved them; what is loaded is the converted file.
void useTextureFileFormat(std::string& name) {
    const std::string format = Globals::instance().getValue("TEX_FILE_FORMAT").toText("atf");
    const std::string extension(Utils::getExtension(name));
    // Case is ignored only in the comparison: with the format atf, rock.PNG becomes rock.atf,
    // while rock.ATF stays as it is.
    if (const std::size_t at = name.find("." + extension);
        at != std::string::npos && toLowerCase(extension) != format) {
        name.replace(at + 1, extension.size(), format);
    }
}

BaseTexture* resolve(BaseTexture* chosen, const std::string& name) {
    if (chosen) {
        return chosen;
    }
    return name.empty() ? BaseTexture::dummy() : LoadingManager::instance().getTexture(name).get();
}

} // namespace

MeshData::MeshData(std::string_view path, bool merge)
    : mFileName(path), mMerge(merge), mBounds{UNKNOWN_CORNER, UNKNOWN_CORNER} {}

void MeshData::loadFromFile(std::string_view path) {
    const Ref<ByteArrayLoader> loader = make<ByteArrayLoader>(path);
    // path is only a view and may be gone when the event arrives, so the listener keeps its own
    // copy as the key.
    registerXEventListener(*loader, Task::FINISHED_EVENT, [this, key = std::string(path)] {
        if (const std::shared_ptr<const Bytes> file = LoadingManager::instance().getByteArray(key)) {
            onFetched(*file);
        } else {
            mFailed = true;
        }
    });
    loader->startTask();
}

void MeshData::onFetched(const Bytes& file) {
    try {
        loadCompressed(file);
    } catch (const FormatError& error) {
        logWarning("The mesh {} cannot be read: {}", mFileName, error.what());
        mFailed = true;
    }
}

void MeshData::load(MeshFile file) {
    if (file.material) {
        mMaterial = std::move(*file.material);
        useTextureFileFormat(mMaterial.colorTexture);
        useTextureFileFormat(mMaterial.normalTexture);
        useTextureFileFormat(mMaterial.materialTexture);
    }
    // Bounds from the file win. Without them the old ones stay for now, and setMeshData works them
    // out from the vertices.
    mBounds = file.bounds.value_or(mBounds);
    mTextureMatrix = file.textureMatrix;
    mAttachedMeshData = std::move(file.attachments);
    // Merging has to come before setMeshData, which sizes and fills the buffers from the geometry
    // as it then stands.
    if (mMerge) {
        merge(mAttachedMeshData, mAttachedMeshData.placement(), file.geometry);
    }
    setMeshData(file.geometry, !file.bounds);
}

void MeshData::merge(const MeshAttachment& node, const M3D& parent, MeshGeometry& assembly) const {
    for (const MeshAttachment& child : node.children) {
        const M3D placement = child.placement() * parent;
        const Ref<MeshData> data = LoadingManager::instance().getMeshData(child.file);
        // The scale goes into transform alone, while the recursion passes on placement without it.
        // With no rotations, a child at x 10 with scale 2 and its own child at x 5 put the latter
        // at 15, not 20.
        const M3D transform = M3D::createScaleMatrix(child.scale, child.scale, child.scale) * placement;
        // Data that is not ready has empty spans and no triangles, so it adds nothing. After a
        // part that does not fit, the walk still goes on to its children and siblings.
        if (!assembly.append(data->geometry().vertices, data->indexData().first(data->triangles() * 3), transform)) {
            logWarning("The mesh {} has no room left for {}", mFileName, child.file);
        }
        merge(child, placement, assembly);
    }
}

void MeshData::setMeshData(const MeshGeometry& geometry, bool calcSize) {
    mVertexCount = geometry.vertices.size();
    mIndexCount = geometry.indices.size();
    mTriangles = countTriangles(geometry.indices);
    mVertexBuffer = make<VertexBuffer>(static_cast<int>(mVertexCount), MeshVertex::STRIDE);
    mVertexBuffer->write(0, geometry.vertices);
    mIndexBuffer = make<IndexBuffer>(static_cast<int>(mIndexCount));
    mIndexBuffer->write(0, geometry.indices);
    if (calcSize) {
        mBounds = geometry.calcBounds().value_or(mBounds);
    }
    // Set before the event, so that listeners already find the data ready and can read the spans.
    mMeshDataReady = true;
    dispatchSimpleXEvent(MESH_DATA_READY);
}

Bytes MeshData::fetchData(const MeshAttachment& attachments) const {
    return writeMeshFile({mMaterial, geometry(), mBounds, mTextureMatrix, attachments});
}

std::span<const float> MeshData::vertexData() const {
    return mMeshDataReady ? std::span(mVertexBuffer->cpuCopy()).first(mVertexCount * MeshVertex::STRIDE)
                          : std::span<float>();
}

std::span<const std::uint16_t> MeshData::indexData() const {
    return mMeshDataReady ? std::span(mIndexBuffer->cpuCopy()).first(mIndexCount) : std::span<std::uint16_t>();
}

MeshGeometry MeshData::geometry() const {
    const std::span<const float> floats = vertexData();
    const std::span<const std::uint16_t> indices = indexData();
    // The floats are copied as raw bytes, 44 for a vertex of 11 floats.
    return {toRecords<MeshVertex>({reinterpret_cast<const std::uint8_t*>(floats.data()), floats.size_bytes()}),
            {indices.begin(), indices.end()}};
}

BaseTexture* MeshData::texColor() const {
    return resolve(mTexColor, mMaterial.colorTexture);
}

BaseTexture* MeshData::texNormal() const {
    return resolve(mTexNormal, mMaterial.normalTexture);
}

BaseTexture* MeshData::texMaterial() const {
    return resolve(mTexMaterial, mMaterial.materialTexture);
}

void MeshData::onDispose() {
    // Cleared before the buffers go, because mVertexCount and mIndexCount keep their old values
    // and the spans rely on this flag.
    mMeshDataReady = false;
    mTriangles = 0;
    kill(mVertexBuffer);
    kill(mIndexBuffer);
    XEventDispatcher::onDispose();
}

} // namespace quellan
