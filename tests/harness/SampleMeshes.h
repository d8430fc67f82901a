#pragma once

#include <utility>
#include <vector>

#include "system/gfx/mesh/MeshFile.h"

namespace quellan::test {

/// One triangle in the plane z = 0, with the corners (0, 0), (0, 1) and (1, 0).
inline MeshFile triangleMesh(std::vector<MeshAttachment> attachments = {}) {
    MeshFile mesh;
    mesh.material = MeshMaterial{0.25, 0.5, 0.75, 4};
    for (const Float3 corner : {Float3{0, 0, 0}, Float3{0, 1, 0}, Float3{1, 0, 0}}) {
        mesh.geometry.vertices.push_back({corner, corner.x, corner.y, {1, 0, 0}, {0, 0, -1}});
    }
    mesh.geometry.indices = {0, 1, 2};
    mesh.attachments.children = std::move(attachments);
    return mesh;
}

} // namespace quellan::test
