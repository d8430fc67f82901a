/*
 * Fills, reads, edits and blurs a square grid of floats whose coordinates run from -512 to 512 on
 * both axes. All access goes through index, which clamps, so reads beyond the map repeat the edge
 * and need no bounds checks.
 */
#include "bake/map/Field.h"

#include <cmath>

#include "bake/frame/Parallel.h"
#include "bake/toolbox/Color.h"

namespace quellan::bake::map {

Field Field::generate(const std::function<double(Spot)>& valueAt) {
    Field field;
    // Each row writes only its own values, so rows need no lock. valueAt runs on several threads
    // at once and must not change shared state.
    parallelFor(SIDE, [&](int row) {
        const int z = row - EDGE;
        for (int x = -EDGE; x <= EDGE; ++x) {
            field.mValues[index(x, z)] = static_cast<float>(valueAt({1.0 * x, 1.0 * z}));
        }
    });
    return field;
}

double Field::sample(Spot spot) const {
    // A plain cast would round towards zero and give negative weights west of the origin. With
    // floor, x = -2.25 gives vertex -3 and weight 0.75 for vertex -2.
    const int x = static_cast<int>(std::floor(spot.x));
    const int z = static_cast<int>(std::floor(spot.z));
    return mix(mix(at(x, z), at(x + 1, z), spot.x - x), mix(at(x, z + 1), at(x + 1, z + 1), spot.x - x), spot.z - z);
}

Spot Field::gradient(Spot spot) const {
    // Takes the nearest vertex and the difference between its two neighbours, which lie 2 units
    // apart. On the edge one neighbour is the vertex itself, so the rise comes out halved.
    const int x = static_cast<int>(std::floor(spot.x + 0.5));
    const int z = static_cast<int>(std::floor(spot.z + 0.5));
    return {(at(x + 1, z) - at(x - 1, z)) / 2, (at(x, z + 1) - at(x, z - 1)) / 2};
}

void Field::edit(const Circle& circle, const std::function<double(double, double)>& change) {
    // The cast drops fractions, hence the extra vertex on each side; the distance test below
    // discards the surplus. The limits at EDGE matter because index would clamp outside vertices
    // onto the edge and change those values repeatedly.
    const auto first = [&](double centre) { return std::max(-EDGE, static_cast<int>(centre - circle.radius) - 1); };
    const auto last = [&](double centre) { return std::min(EDGE, static_cast<int>(centre + circle.radius) + 1); };
    for (int z = first(circle.centre.z); z <= last(circle.centre.z); ++z) {
        for (int x = first(circle.centre.x); x <= last(circle.centre.x); ++x) {
            const double away = distance({1.0 * x, 1.0 * z}, circle.centre);
            if (away <= circle.radius) {
                mValues[index(x, z)] = static_cast<float>(change(at(x, z), away));
            }
        }
    }
}

void Field::markDistance(const Circle& circle) {
    edit(circle, [](double known, double away) { return std::min(known, away); });
}

Field Field::smearedAndTransposed(int radius) const {
    Field result;
    for (int z = -EDGE; z <= EDGE; ++z) {
        double sum = 0;
        // Fills the window for the first vertex. With radius 1 that is -513, -512 and -511, so the
        // edge value counts twice.
        for (int x = -EDGE - radius; x <= -EDGE + radius; ++x) {
            sum += at(x, z);
        }
        for (int x = -EDGE; x <= EDGE; ++x) {
            result.mValues[index(z, x)] = static_cast<float>(sum / (2 * radius + 1));
            // Slides the window one step on, so the cost per vertex does not grow with the radius.
            sum += at(x + radius + 1, z) - at(x - radius, z);
        }
    }
    return result;
}

Field Field::blurred(int radius) const {
    // A box filter twice over leaves no visible corners.
    const auto boxed = [radius](const Field& field) {
        // The second call swaps the axes back.
        return field.smearedAndTransposed(radius).smearedAndTransposed(radius);
    };
    return boxed(boxed(*this));
}

} // namespace quellan::bake::map
