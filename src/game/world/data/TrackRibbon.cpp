/*
 * Turns a track's curve into a textured mesh made of terrain vertices, and stores such meshes in
 * the map file. `build` scatters samples over the curve's width and length, and lets each one add
 * its texture coordinates to the nearest grid point. Points that were hit become vertices with the
 * averaged coordinates, and terrain triangles whose three corners were all hit become the ribbon.
 * The steps share one grid and depend on their order: samples first, then vertices, which number
 * the points, then triangles, which use those numbers. `read` and `write` have to keep the same
 * layout.
 */
#include "game/world/data/TrackRibbon.h"

#include <algorithm>
#include <cstddef>

#include "game/world/terrain/HeightField.h"
#include "support/Numbers.h"
#include "support/Records.h"

namespace quellan {
namespace {

// In world units across the track; `sampleAlong` divides it by the grid's size to get a step of
// the curve's parameter.
constexpr double SAMPLE_STEP = 0.1;
constexpr double TEXTURE_PER_UNIT = 1.0 / 3;
constexpr double MIN_U = -0.3;
constexpr double MAX_U = 1.3;
constexpr double FULL_WEIGHT = 1.96;
constexpr int NO_VERTEX = -1;

/// The grid points around a curve. Each collects the texture coordinates of the samples that fall nearest to it.
class SampleGrid {
public:
    // Both bounds are inclusive, hence the 1: from -2 to 3 there are 6 columns. The area must not
    // be empty, or the sizes would drop to zero or below; `build` checks this beforehand. The
    // members are initialised in the order of their declaration, so `mPoints` has to stay behind
    // the two sizes.
    explicit SampleGrid(const GroundBounds& area)
        : mArea(area),
          mColumns(area.maxX - area.minX + 1),
          mRows(area.maxZ - area.minZ + 1),
          mPoints(mColumns * mRows) {}

    void sampleAlong(const TrackCurve& curve) {
        // A larger area gets more samples, so that a long curve isn't left with gaps: on a grid of
        // 20 by 10 points the step is 0.005, which makes about 200 cross sections.
        const double step = SAMPLE_STEP / std::max(mColumns, mRows);
        double length = 0;
        V3D previous; // The world's origin, which starts the texture of each track at another place.
        for (double t = 0; t < 1; t += step) {
            const M3D frame = curve.matrix(t);
            // The length is summed from the chords between samples, so the texture runs evenly
            // over the ground even where the curve's parameter doesn't.
            length += distance(frame.getPos(), previous);
            previous = frame.getPos();
            sampleAcross(frame, length * TEXTURE_PER_UNIT);
        }
    }

    void addVertices(const HeightField& ground, std::vector<RibbonVertex>& vertices) {
        for (int row = 0; row < mRows; ++row) {
            for (int column = 0; column < mColumns; ++column) {
                GridPoint& point = at(row, column);
                if (point.weight > 0) {
                    const TerrainVertex below = ground.vertex(mArea.minX + column, mArea.minZ + row);
                    // The index counts from the start of the output vector and is what
                    // `addTriangles` refers to. Points that weren't hit keep `NO_VERTEX`.
                    point.index = static_cast<int>(vertices.size());
                    // Dividing by the summed weight gives the mean of the samples, in which those
                    // closer to the point count for more.
                    vertices.push_back({below.position, below.normal, point.u / point.weight, point.v / point.weight});
                }
            }
        }
    }

    /// The corners come in the terrain's order, so that both get the very same depth.
    void addTriangles(std::vector<std::uint16_t>& indices) {
        // Drops a triangle as soon as one corner was missed, so the ribbon's outline follows whole
        // terrain triangles.
        const auto addTriangle = [&](int a, int b, int c) {
            if (a != NO_VERTEX && b != NO_VERTEX && c != NO_VERTEX) {
                for (const int corner : {a, b, c}) {
                    indices.push_back(static_cast<std::uint16_t>(corner));
                }
            }
        };
        // Stops one short of the last row and column, since each cell also needs the points after
        // it. An area one point wide yields no triangles.
        for (int row = 0; row + 1 < mRows; ++row) {
            for (int column = 0; column + 1 < mColumns; ++column) {
                addTriangle(at(row, column + 1).index, at(row, column).index, at(row + 1, column).index);
                addTriangle(at(row, column + 1).index, at(row + 1, column).index, at(row + 1, column + 1).index);
            }
        }
    }

private:
    /// `u` and `v` are weighted sums.
    struct GridPoint {
        float u = 0;
        float v = 0;
        float weight = 0;
        int index = NO_VERTEX;
    };

    GridPoint& at(int row, int column) { return mPoints[row * mColumns + column]; }

    void sampleAcross(const M3D& frame, double v) {
        for (double side = -TrackCurve::HALF_WIDTH; side <= TrackCurve::HALF_WIDTH; side += SAMPLE_STEP) {
            // Maps the centre line to 0.5 and 1.5 units to either side of it to 0 and 1. The
            // limits below reach a little further, to 1.2 units on each side, where u is -0.3 and
            // 1.3; this gives the points around the picture's border coordinates as well.
            const double u = side * 2 * TEXTURE_PER_UNIT + 0.5;
            if (u >= MIN_U && u <= MAX_U) {
                // Steps sideways along the frame's third axis and drops the height, which the
                // terrain vertex supplies later.
                addSample(frame.m41 + side * frame.m31, frame.m43 + side * frame.m33, u, v);
            }
        }
    }

    void addSample(double x, double z, double u, double v) {
        // Put this way round so that NaN, from a curve without length, falls outside.
        if (!(x >= mArea.minX && x <= mArea.maxX && z >= mArea.minZ && z <= mArea.maxZ)) {
            return;
        }
        // The area's bounds are whole numbers, so a position within them also rounds to a point
        // within them and the index below stays in range.
        const int gridX = roundToInt(x);
        const int gridZ = roundToInt(z);
        const double weight = FULL_WEIGHT - ((gridX - x) * (gridX - x) + (gridZ - z) * (gridZ - z));
        GridPoint& point = at(gridZ - mArea.minZ, gridX - mArea.minX);
        point.u = static_cast<float>(point.u + u * weight);
        point.v = static_cast<float>(point.v + v * weight);
        point.weight = static_cast<float>(point.weight + weight);
    }

    GroundBounds mArea;
    int mColumns;
    int mRows;
    std::vector<GridPoint> mPoints;
};

} // namespace

TrackRibbon TrackRibbon::build(const TrackCurve& curve, const GroundBounds& bounds, const HeightField& ground) {
    // The map's grid points run from -EDGE to EDGE, and the height field is only asked for points
    // in that range.
    constexpr int EDGE = HeightField::HALF_TILES;
    const GroundBounds area{std::max(bounds.minX, -EDGE), std::max(bounds.minZ, -EDGE), std::min(bounds.maxX, EDGE),
                            std::min(bounds.maxZ, EDGE)};
    TrackRibbon ribbon;
    // Bounds that lie wholly off the map leave an empty area, and the ribbon stays without
    // vertices and triangles.
    if (area.minX <= area.maxX && area.minZ <= area.maxZ) {
        SampleGrid grid(area);
        grid.sampleAlong(curve);
        grid.addVertices(ground, ribbon.vertices);
        grid.addTriangles(ribbon.indices);
    }
    return ribbon;
}

TrackRibbon TrackRibbon::read(ByteReader& in) {
    constexpr std::size_t TRIANGLE_SIZE = 3 * sizeof(std::uint16_t);
    // The record holds the triangle count, the vertex count, the indices and then the vertices. A
    // triangle takes 6 bytes and a vertex 32.
    const auto triangleCount = in.read<std::int16_t>();
    const auto vertexCount = in.read<std::int16_t>();
    TrackRibbon ribbon;
    ribbon.indices =
        toRecords<std::uint16_t>(in.readBytes(in.checkCount(triangleCount, TRIANGLE_SIZE) * TRIANGLE_SIZE));
    ribbon.vertices =
        toRecords<RibbonVertex>(in.readBytes(in.checkCount(vertexCount, sizeof(RibbonVertex)) * sizeof(RibbonVertex)));
    // Has to wait for the vertices, whose number is the limit for the indices.
    checkIndices(ribbon.indices, ribbon.vertices.size());
    return ribbon;
}

void TrackRibbon::write(ByteWriter& out) const {
    // Both counts are stored as signed 16-bit numbers, so 32767 is the most that fits; beyond it
    // the casts below would change the value. Checked before the first write, so a refused ribbon
    // leaves nothing in the output.
    if (triangles() > INT16_MAX || vertices.size() > INT16_MAX) {
        throw FormatError("a track is too long for its record");
    }
    out.write<std::int16_t>(static_cast<std::int16_t>(triangles()));
    out.write<std::int16_t>(static_cast<std::int16_t>(vertices.size()));
    out.writeBytes(recordBytes(indices));
    out.writeBytes(recordBytes(vertices));
}

} // namespace quellan
