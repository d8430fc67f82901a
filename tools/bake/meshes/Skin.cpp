/*
 * Builds a closed solid from a stack of outlines. Neighbouring outlines are joined by a band of
 * quads, whose normals are smoothed if asked; then the ends are capped, faces without area are
 * dropped, and the whole is turned outward. The smoothing finds neighbours by index, so it must
 * run while every band is still complete.
 */
#include "bake/meshes/Skin.h"

#include <vector>

namespace quellan::bake {

namespace {

// Compared with the length of areaNormal, which is twice the area.
constexpr double NO_AREA = 1e-9;
constexpr double SAME_PLACE = 1e-6;
// About 39.6 degrees between two faces; the fold below it is 120 degrees.
constexpr double COSINE_OF_CREASE = 0.77;
constexpr double COSINE_OF_FOLD = -0.5;

Face faceOf(const Outline& points) {
    Face face;
    for (const V3D& point : points) {
        face.corners.push_back({point});
    }
    const V3D normal = face.areaNormal();
    for (Corner& corner : face.corners) {
        // A collapsed face gets a zero normal, which adds nothing to the sums of its neighbours.
        corner.normal = normal.length() > NO_AREA ? normal.normalized() : V3D{};
    }
    return face;
}

/// `quads` holds the bands one after the other, each with `around` quads.
void smoothNormals(std::vector<Face>& quads, int around, double leastCosine) {
    // For each corner, in the order in which skin lists them, the step around the ring and the
    // step across the bands that lead to the quads sharing it.
    constexpr int TOWARD_CORNER[4][2] = {{-1, -1}, {1, -1}, {1, 1}, {-1, 1}};
    // The flat normals are copied first, because the loop overwrites the corners it would
    // otherwise read.
    std::vector<V3D> flat;
    flat.reserve(quads.size());
    for (const Face& quad : quads) {
        flat.push_back(quad.corners.front().normal);
    }
    const int count = static_cast<int>(quads.size());
    for (int i = 0; i < count; ++i) {
        quads[i].facet = i % around;
        for (int corner = 0; corner < 4; ++corner) {
            const auto [aside, along] = TOWARD_CORNER[corner];
            // Wraps within the band: with 8 quads around, the left neighbour of quad 8 is 15, not
            // 7.
            const int beside = i - i % around + (i + aside + around) % around;
            V3D sum;
            for (const int neighbour : {i, beside, i + along * around, beside + along * around}) {
                // At the first and last band the neighbours beyond the end fall outside the range
                // and are left out.
                if (neighbour >= 0 && neighbour < count && dot(flat[neighbour], flat[i]) > leastCosine) {
                    sum += flat[neighbour];
                }
            }
            quads[i].corners[corner].normal = sum.normalized();
        }
    }
}

} // namespace

// Needs at least one outline, and the first one sets the number of points for all.
Solid skin(const std::vector<Outline>& outlines, Shading shading) {
    const size_t around = outlines.front().size();
    Solid solid;
    for (size_t band = 0; band + 1 < outlines.size(); ++band) {
        const Outline& lower = outlines[band];
        const Outline& upper = outlines[band + 1];
        for (size_t i = 0; i < around; ++i) {
            const size_t next = (i + 1) % around;
            solid.faces.push_back(faceOf({lower[i], lower[next], upper[next], upper[i]}));
        }
    }
    if (shading != Shading::Flat) {
        smoothNormals(solid.faces, static_cast<int>(around),
                      shading == Shading::Creased ? COSINE_OF_CREASE : COSINE_OF_FOLD);
    }
    // Only the first points are compared. Ends that meet form a ring, which needs no caps. The
    // first cap runs backward so that the two caps face opposite ways.
    if (distance(outlines.front().front(), outlines.back().front()) > SAME_PLACE) {
        solid.faces.push_back(faceOf({outlines.front().rbegin(), outlines.front().rend()}));
        solid.faces.push_back(faceOf(outlines.back()));
    }
    std::erase_if(solid.faces, [](const Face& face) { return face.areaNormal().length() <= NO_AREA; });

    // A negative volume means that the outlines ran the other way, so winding and normals are both
    // reversed.
    if (solid.volume() < 0) {
        for (Face& face : solid.faces) {
            face.flip();
            for (Corner& corner : face.corners) {
                corner.normal = -corner.normal;
            }
        }
    }
    return solid;
}

} // namespace quellan::bake
