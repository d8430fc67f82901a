/*
 * Renders a model in software. The triangles are drawn into two depth maps, one seen from the
 * camera and one from the sun. For each camera pixel that hit something, the position, normal and
 * texture coordinates are blended from the corners, the sheet is sampled, and the sun's map tells
 * how much sunlight arrives. The picture is drawn at double size and then halved.
 */
#include "bake/meshes/Studio.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <limits>
#include <vector>

namespace quellan::bake {

namespace {

constexpr V3D TOWARD_CAMERA{1, 0.68, 0.85};
constexpr V3D TOWARD_SUN{0.15, 1, 0.6};
// The share of the side left free at each edge.
constexpr double MARGIN = 0.03;
/// In pixels of the shadow map: how far a point is lifted off its face, so that the face does not shade itself.
constexpr double SHADOW_LIFT = 1.8;

using Triangle = std::array<MeshVertex, 3>;

/// A parallel view of triangles: for each pixel, the nearest one that faces it.
class View {
public:
    struct Hit {
        // Infinitely far where nothing was drawn, so that nothing there casts a shadow.
        double depth = std::numeric_limits<double>::infinity();
        // Points into the list given to View, which must outlive the view and must not be changed
        // meanwhile.
        const Triangle* triangle = nullptr;
        /// The weight of each corner.
        V3D weights;
    };

    View(const std::vector<Triangle>& triangles, const V3D& towardEye, int side)
        : mSide(side), mHits(static_cast<size_t>(side) * side) {
        // The matrix must be ready before anything is drawn. Forward points away from the eye, so
        // a smaller depth is nearer.
        frame(triangles, -towardEye.normalized());
        for (const Triangle& triangle : triangles) {
            draw(triangle);
        }
    }

    const Hit& at(int x, int y) const { return mHits[static_cast<size_t>(y) * mSide + x]; }

    /// The share of the pixels around a point from which it can be seen.
    double exposure(const V3D& point, const V3D& normal) const {
        // The direction is normalized after the transform, which takes out the scale and makes the
        // lift a length in pixels.
        const V3D place =
            mToPixels.transformPoint(point) + mToPixels.transformDirection(normal).normalized() * SHADOW_LIFT;
        double seen = 0;
        for (const double dy : {-0.5, 0.5}) {
            for (const double dx : {-0.5, 0.5}) {
                // Four samples half a pixel off the point count a quarter each, so the edge of a
                // shadow has steps between 0 and 1.
                seen += at(toPixel(place.x + dx), toPixel(place.y + dy)).depth > place.z ? 0.25 : 0;
            }
        }
        return seen;
    }

private:
    // Clamping keeps points outside the map on its border pixels, so the index stays valid.
    int toPixel(double value) const { return std::clamp(static_cast<int>(value), 0, mSide - 1); }

    void frame(const std::vector<Triangle>& triangles, const V3D& forward) {
        // Forward must not be parallel to the y axis, or this cross product is zero.
        const V3D right = cross(V3D::Y_AXIS, forward).normalized();
        // The second axis points down, like the rows of an image. Transposing a matrix of unit
        // axes inverts it, so it leads from the model into the view.
        const M3D turn = M3D::fromBase(right, cross(right, forward), forward).transposed();
        MeshGeometry turned;
        for (const Triangle& triangle : triangles) {
            for (const MeshVertex& vertex : triangle) {
                turned.vertices.push_back({Float3::from(turn.transformPoint(vertex.position.toV3D()))});
            }
        }
        // A model without triangles gets a unit box, so that the scale does not divide by zero.
        const auto [min, max] = turned.calcBounds().value_or(MeshBounds{{}, {1, 1, 1}});
        // The larger extent decides, and one scale serves all three axes, so that angles are kept
        // and depth is in pixels too.
        const double scale = mSide * (1 - 2 * MARGIN) / std::max(max.x - min.x, max.y - min.y);
        // Puts the middle of the box in the middle of the picture. With x from 2 to 6 and a side
        // of 100, the scale is 23.5 and the shift -44, so the ends land on 3 and 97.
        const V3D shift = V3D{1, 1, 0} * (mSide / 2.0) - (min + max) * (scale / 2);
        mToPixels = turn * M3D::createScaleMatrix(scale, scale, scale) *
                    M3D::createTranslationMatrix(shift.x, shift.y, shift.z);
    }

    void draw(const Triangle& triangle) {
        const V3D a = mToPixels.transformPoint(triangle[0].position.toV3D());
        const V3D b = mToPixels.transformPoint(triangle[1].position.toV3D());
        const V3D c = mToPixels.transformPoint(triangle[2].position.toV3D());
        const double area = cross(b - a, c - a).z;
        // Twice the signed area. It is positive for triangles that face the eye; the others, and
        // those seen edge-on, are skipped, which also keeps the division below from zero.
        if (area <= 0) {
            return;
        }
        for (int y = toPixel(std::min({a.y, b.y, c.y})); y <= toPixel(std::max({a.y, b.y, c.y})); ++y) {
            for (int x = toPixel(std::min({a.x, b.x, c.x})); x <= toPixel(std::max({a.x, b.x, c.x})); ++x) {
                const V3D p{x + 0.5, y + 0.5, 0};
                // Each weight is the triangle between the pixel's centre and the two other
                // corners, as a share of the whole. The weights add up to 1, and one of them is
                // negative outside.
                const V3D weights = V3D{cross(b - p, c - p).z, cross(c - p, a - p).z, cross(a - p, b - p).z} / area;
                const double depth = dot(weights, {a.z, b.z, c.z});
                Hit& hit = mHits[static_cast<size_t>(y) * mSide + x];
                // A weight of 0 counts as inside, so triangles that share an edge leave no gap. At
                // equal depth the one drawn first stays.
                if (std::min({weights.x, weights.y, weights.z}) >= 0 && depth < hit.depth) {
                    hit = {depth, &triangle, weights};
                }
            }
        }
    }

    int mSide;
    std::vector<Hit> mHits;
    M3D mToPixels;
};

std::vector<Triangle> trianglesOf(const Model& model) {
    std::vector<Triangle> triangles;
    for (const auto& [vertices, indices] : model.pieces()) {
        // Three indices make a triangle.
        for (size_t i = 0; i + 2 < indices.size(); i += 3) {
            triangles.push_back({vertices[indices[i]], vertices[indices[i + 1]], vertices[indices[i + 2]]});
        }
    }
    return triangles;
}

// Not of unit length; exposure normalizes it.
V3D flatNormal(const Triangle& corners) {
    const V3D first = corners[0].position.toV3D();
    return cross(corners[1].position.toV3D() - first, corners[2].position.toV3D() - first);
}

template <typename Read>
V3D blend(const View::Hit& hit, Read read) {
    const Triangle& corners = *hit.triangle;
    return read(corners[0]) * hit.weights.x + read(corners[1]) * hit.weights.y + read(corners[2]) * hit.weights.z;
}

Color light(const Color& color, const V3D& normal, double sunshine, double shine) {
    const V3D sun = TOWARD_SUN.normalized();
    const double direct = std::max(dot(normal, sun), 0.0) * sunshine;
    // Light from the sky is strongest on faces that look up: 0.73 for straight up, 0.53 for
    // straight down.
    const double sky = 0.63 + 0.1 * normal.y + 0.07 * normal.x;
    // Compares the normal with the direction halfway between sun and camera, where a mirror would
    // show the sun.
    const double facing = std::max(dot(normal, (sun + TOWARD_CAMERA.normalized()).normalized()), 0.0);
    const double gloss = std::pow(facing, 24) * sunshine * (0.06 + shine) + shine * 0.3;
    // The factors make sunlight warmer and skylight bluer. Gloss is added equally to all channels,
    // so highlights are white.
    return {color.r * (sky * 0.96 + direct * 0.44) + gloss, color.g * (sky + direct * 0.4) + gloss,
            color.b * (sky * 1.08 + direct * 0.3) + gloss};
}

} // namespace

// The sheets are painted once and serve every portrait.
Studio::Studio(const SurfaceSheet& sheet) : mColors(sheet.paintColors()), mMaterials(sheet.paintMaterials()) {}

Image Studio::portray(const Model& model, int side) const {
    const Color& tint = model.tint;
    // Drawn at twice the size, which smooths the edges.
    const int fineSide = 2 * side;
    const std::vector<Triangle> triangles = trianglesOf(model);
    const View camera(triangles, TOWARD_CAMERA, fineSide);
    const View sun(triangles, TOWARD_SUN, fineSide);

    Image picture(fineSide, fineSide);
    for (int y = 0; y < fineSide; ++y) {
        for (int x = 0; x < fineSide; ++x) {
            const View::Hit& hit = camera.at(x, y);
            if (!hit.triangle) {
                continue;
            }
            const V3D point = blend(hit, [](const MeshVertex& vertex) { return vertex.position.toV3D(); });
            const V3D normal = blend(hit, [](const MeshVertex& vertex) { return vertex.normal.toV3D(); }).normalized();
            const V3D uv = blend(hit, [](const MeshVertex& vertex) { return V3D{vertex.u, vertex.v}; });
            const Color material = mMaterials.sample(uv.x, uv.y);
            const Color bare = mColors.sample(uv.x, uv.y);
            // Green in the material sheet is 1 for painted surfaces, which take the full tint, and
            // 0 for the others.
            const Color color = mix(bare, {bare.r * tint.r, bare.g * tint.g, bare.b * tint.b}, material.g);
            // The shadow test uses the normal of the flat triangle, because the lift has to leave
            // the face that was really drawn; the light uses the smoothed one.
            picture.set(x, y, light(color, normal, sun.exposure(point, flatNormal(*hit.triangle)), material.r));
        }
    }
    Image result = picture.halved();
    result.bleedColors();
    return result;
}

} // namespace quellan::bake
