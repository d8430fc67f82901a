#pragma once

#include <algorithm>
#include <functional>
#include <vector>

#include "bake/map/Spot.h"

namespace quellan::bake::map {

/// One number for every vertex of the map. Beyond the map, the edge goes on.
class Field {
public:
    static constexpr int EDGE = 512;
    static constexpr int SIDE = 2 * EDGE + 1;

    explicit Field(float value = 0) : mValues(SIDE * SIDE, value) {}
    /// Asks `valueAt` for every vertex, in parallel.
    static Field generate(const std::function<double(Spot)>& valueAt);

    float at(int x, int z) const { return mValues[index(x, z)]; }
    /// Filtered linearly.
    double sample(Spot spot) const;
    /// The rise per unit along x and z.
    Spot gradient(Spot spot) const;
    double slope(Spot spot) const { return gradient(spot).length(); }

    /// Replaces every value within the circle by what `change` makes of it and of its distance from the centre.
    void edit(const Circle& circle, const std::function<double(double value, double distance)>& change);
    /// For a field of distances: lowers those within the circle to the distance from its centre.
    void markDistance(const Circle& circle);
    Field blurred(int radius) const;

private:
    static int index(int x, int z) {
        return std::clamp(x, -EDGE, EDGE) + EDGE + (std::clamp(z, -EDGE, EDGE) + EDGE) * SIDE;
    }
    /// Averages along x and swaps the axes, so that two calls blur both ways.
    Field smearedAndTransposed(int radius) const;

    std::vector<float> mValues;
};

} // namespace quellan::bake::map
