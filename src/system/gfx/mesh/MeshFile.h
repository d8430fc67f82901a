#pragma once

#include <optional>
#include <string>

#include "support/Bytes.h"
#include "system/gfx/mesh/MeshAttachment.h"
#include "system/gfx/mesh/MeshGeometry.h"

namespace quellan {

/// How a mesh is lit, and the asset paths of its three textures.
struct MeshMaterial {
    double ambient = 0.2;
    double diffuse = 0.8;
    double specular = 0.3;
    double shininess = 8;
    std::string colorTexture;
    std::string normalTexture;
    std::string materialTexture;

    bool operator==(const MeshMaterial&) const = default;
};

/// The contents of a ".3do" file (docs/file-formats.md). What is optional here, a file may leave out.
struct MeshFile {
    std::optional<MeshMaterial> material;
    MeshGeometry geometry;
    std::optional<MeshBounds> bounds;
    M3D textureMatrix;
    MeshAttachment attachments;

    bool operator==(const MeshFile&) const = default;
};

/// Both throw `FormatError` when anything in the file is out of range. The container is the inflated file.
MeshFile readMeshFile(ByteView file);
MeshFile readMeshContainer(ByteView container);

/// Writes all six blocks. Unset bounds are written as NaN, and whoever loads the mesh then takes them from its
/// vertices.
Bytes writeMeshFile(const MeshFile& mesh);

} // namespace quellan
