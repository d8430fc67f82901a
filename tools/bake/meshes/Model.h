#pragma once

#include <string>
#include <vector>

#include "bake/toolbox/Color.h"
#include "system/gfx/mesh/MeshFile.h"

namespace quellan::bake {

/// A finished model that has a file of its own.
struct Model {
    /// Another model, which the client places by its file.
    struct Part {
        const Model* model = nullptr;
        /// It neither stretches nor mirrors.
        M3D transform;
    };

    /// The asset path, such as "mesh/f01.3do".
    std::string path;
    /// The client carries it instead of fetching it.
    bool embedded = false;
    /// The name of the sprite that pictures it, if any.
    std::string icon;
    /// What its painted surfaces show in pictures; in the game the client chooses.
    Color tint = Color::grey(1);
    MeshGeometry geometry;
    std::vector<Part> parts;

    /// Its own geometry and that of all its parts, each in the model's space.
    std::vector<MeshGeometry> pieces() const;
    MeshBounds bounds() const;
    MeshFile toFile(const MeshMaterial& material) const;
};

} // namespace quellan::bake
