#pragma once

#include <string>
#include <vector>

#include "system/math/M3D.h"

namespace quellan {

class Value;

/// A node of a mesh's attachment tree: another mesh file, placed in the space of the node above it. The root stands
/// for the mesh itself and names no file.
struct MeshAttachment {
    /// How deep one tree may nest.
    static constexpr int MAX_DEPTH = 16;

    std::string file;
    /// Scales the attached mesh's own vertices, not its children.
    double scale = 1;
    V3D pos;
    /// Degrees, as `Base3D::setRotation` takes them.
    V3D rotation;
    std::vector<MeshAttachment> children;
    /// Only for people who read the file.
    std::string name;

    /// Throws `FormatError` when the tree nests too deeply or a node below the root names no file.
    static MeshAttachment fromValue(const Value& root);
    Value toValue() const;

    /// From this node's space into its parent's, without the scale.
    M3D placement() const;

    bool operator==(const MeshAttachment&) const = default;
};

} // namespace quellan
