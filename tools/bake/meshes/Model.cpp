/*
 * Turns a model with its attached parts into the contents of a mesh file. The file holds only the
 * model's own geometry; each part becomes an attachment with a path, scale, position and rotation
 * taken from its matrix, while the bounds cover the parts as well.
 */
#include "bake/meshes/Model.h"

#include <algorithm>
#include <cmath>
#include <numbers>
#include <tuple>
#include <vector>

namespace quellan::bake {

namespace {

double degreesOf(double sine, double cosine) {
    return std::atan2(sine, cosine) * 180 / std::numbers::pi;
}

/// The inverse of `Base3D::setRotation`.
V3D rotationOf(const V3D& right, const V3D& up, const V3D& forward) {
    const double cosineOfTurn = std::hypot(right.x, right.y);
    const double turn = degreesOf(-right.z, cosineOfTurn);
    // After a quarter turn, roll and pitch share one axis.
    if (cosineOfTurn < 1e-6) {
        // Only the combined angle is known here, so the first angle is set to 0 and the third
        // takes all of it. The factor -right.z is 1 or -1 and gives the sign.
        return {0, turn, degreesOf(-right.z * up.x, up.y)};
    }
    return {degreesOf(right.y, right.x), turn, degreesOf(up.z, forward.z)};
}

MeshAttachment attachmentOf(const Model::Part& part) {
    const auto axis = [&](const V3D& direction) { return part.transform.transformDirection(direction); };
    // One axis is enough for the scale, because a part is not stretched.
    return {.file = part.model->path,
            .scale = axis(V3D::X_AXIS).length(),
            .pos = part.transform.transformPoint({}),
            .rotation = rotationOf(axis(V3D::X_AXIS).normalized(), axis(V3D::Y_AXIS).normalized(),
                                   axis(V3D::Z_AXIS).normalized())};
}

} // namespace

std::vector<MeshGeometry> Model::pieces() const {
    std::vector<MeshGeometry> all{geometry};
    for (const Part& part : parts) {
        const MeshGeometry& own = part.model->geometry;
        std::ignore = all.emplace_back().append(own.vertices, own.indices, part.transform); // One mesh always fits.
    }
    return all;
}

MeshBounds Model::bounds() const {
    MeshGeometry extremes;
    for (const MeshGeometry& piece : pieces()) {
        if (const auto box = piece.calcBounds()) {
            // The corners of each box stand in for its piece, so the pieces need not fit into one
            // mesh together. Empty pieces add nothing.
            extremes.vertices.push_back({Float3::from(box->min)});
            extremes.vertices.push_back({Float3::from(box->max)});
        }
    }
    return extremes.calcBounds().value_or(MeshBounds{});
}

MeshFile Model::toFile(const MeshMaterial& material) const {
    MeshFile file{.material = material, .geometry = geometry, .bounds = bounds()};
    for (const Part& part : parts) {
        file.attachments.children.push_back(attachmentOf(part));
    }
    return file;
}

} // namespace quellan::bake
