/*
 * Builds shapes by stacking outlines, rings of corner points, and handing the stack to skin
 * together with a shading. Within one shape all outlines have the same number of corners in the
 * same order, so corner i of one ring matches corner i of the next. Cylinders, domes and balls are
 * just profiles passed to lathe, and a truss is a set of tubes added to one Solid. Nothing is kept
 * between calls.
 */
#include "bake/meshes/Kit.h"

#include <algorithm>
#include <cmath>
#include <numbers>
#include <vector>

namespace quellan::bake::kit {

namespace {

constexpr double FULL_TURN = 2 * std::numbers::pi;
constexpr int LOFT_SIDES = 16;
/// With fewer sides, a lathe is meant to look faceted.
constexpr int FEWEST_ROUND_SIDES = 9;

/// The angle of a corner, chosen so that flat sides face the axes.
double cornerAngle(int corner, int sides) {
    return FULL_TURN * (corner + 0.5) / sides;
}

Outline rectangle(double halfWidth, double halfDepth, double y, double chamfer) {
    const double x = halfWidth;
    const double z = halfDepth;
    // Limits the cut to half of either side, so corners may meet but not cross. All eight points
    // stay even when the cut is 0 and they coincide in pairs, which keeps the count equal from
    // outline to outline.
    const double c = std::min({chamfer, x, z});
    return {{c - x, y, -z}, {x - c, y, -z}, {x, y, c - z},  {x, y, z - c},
            {x - c, y, z},  {c - x, y, z},  {-x, y, z - c}, {-x, y, c - z}};
}

Profile arc(double radius, double height, double fromAngle, int steps) {
    Profile profile;
    for (int i = 0; i <= steps; ++i) {
        const double angle = fromAngle + (FULL_TURN / 4 - fromAngle) * i / steps;
        profile.push_back({radius * std::cos(angle), height * std::sin(angle)});
    }
    return profile;
}

/// The plan at height `y`, with every point moved toward the middle by `inset`.
Outline raised(const Profile& plan, double y, double inset) {
    V3D middle;
    for (const Point& point : plan) {
        middle += V3D{point.across, y, point.up} / static_cast<double>(plan.size());
    }
    Outline outline;
    for (const Point& point : plan) {
        const V3D outward = V3D{point.across, y, point.up} - middle;
        // Each axis moves by at most half its reach, so no point crosses the middle: with an inset
        // of 0.2, a reach of 3 becomes 2.8, but 0.1 becomes 0.05. The inset must not be negative,
        // or the limits of the clamp are reversed.
        const auto shortened = [&](double reach) { return reach - std::clamp(reach / 2, -inset, inset); };
        outline.push_back(middle + V3D{shortened(outward.x), 0, shortened(outward.z)});
    }
    return outline;
}

V3D anyPerpendicular(const V3D& direction) {
    // Near y, a cross product with the y axis would shrink toward zero, so z replaces it there.
    // Expects a unit vector.
    return cross(direction, std::abs(direction.y) > 0.9 ? V3D::Z_AXIS : V3D::Y_AXIS).normalized();
}

} // namespace

Solid box(const V3D& size, double bevel, const V3D& taper) {
    const auto at = [&](double y, double inset) {
        const V3D factor = lerp({1, 1, 1}, taper, y / size.y);
        return rectangle(std::max(size.x * factor.x / 2 - inset, 0.0), std::max(size.z * factor.z / 2 - inset, 0.0), y,
                         bevel - inset / 2);
    };
    return skin({at(0, 0), at(size.y - bevel, 0), at(size.y, bevel)}, Shading::Flat);
}

Solid lathe(const Profile& profile, int sides) {
    std::vector<Outline> outlines;
    for (const auto& [radius, y] : profile) {
        Outline& outline = outlines.emplace_back();
        for (int i = 0; i < sides; ++i) {
            outline.push_back({radius * std::cos(cornerAngle(i, sides)), y, radius * std::sin(cornerAngle(i, sides))});
        }
    }
    return skin(outlines, sides < FEWEST_ROUND_SIDES ? Shading::Flat : Shading::Creased);
}

Solid cylinder(double radius, double height, double topRadius, double bevel, int sides) {
    return lathe({{radius, 0}, {topRadius, height - bevel}, {std::max(topRadius - bevel, 0.0), height}}, sides);
}

Solid dome(double radius, double height, int sides) {
    // A quarter circle gets a quarter of the sides, so steps match in both directions: 16 sides
    // give 4 steps of 22.5 degrees.
    return lathe(arc(radius, height, 0, std::max(sides / 4, 2)), sides);
}

Solid ball(double radius, int sides) {
    return lathe(arc(radius, radius, -FULL_TURN / 4, std::max(sides / 2, 3)), sides);
}

Solid extrusion(const Profile& plan, double height, double bevel) {
    return skin(
        {raised(plan, 0, bevel), raised(plan, bevel, 0), raised(plan, height - bevel, 0), raised(plan, height, bevel)},
        Shading::Flat);
}

Solid loft(const std::vector<Section>& sections, double squareness) {
    // Lifts small values toward 1 and keeps their sign, which pushes the oval out into its box: at
    // 0.5, a cosine of 0.195 becomes 0.44.
    const auto bulged = [&](double value) { return std::copysign(std::pow(std::abs(value), 1 - squareness), value); };
    std::vector<Outline> outlines;
    for (const Section& section : sections) {
        Outline& outline = outlines.emplace_back();
        for (int i = 0; i < LOFT_SIDES; ++i) {
            const double angle = cornerAngle(i, LOFT_SIDES);
            outline.push_back({bulged(std::cos(angle)) * section.width / 2,
                               bulged(std::sin(angle)) * section.height / 2 + section.centreY, section.z});
        }
    }
    return skin(outlines, Shading::Creased);
}

Solid tube(const Outline& path, double radius, int sides) {
    // The path needs two points or more, and neighbours must differ, or there is no direction to
    // normalize.
    V3D heading = (path[1] - path[0]).normalized();
    const V3D right = anyPerpendicular(heading);
    const V3D up = cross(right, heading);
    Outline outline;
    for (int i = 0; i < sides; ++i) {
        outline.push_back(path[0] +
                          (right * std::cos(cornerAngle(i, sides)) + up * std::sin(cornerAngle(i, sides))) * radius);
    }

    // Each outline is the last one, pushed along the pipe onto the plane that halves the next bend.
    std::vector<Outline> outlines{outline};
    for (size_t i = 1; i < path.size(); ++i) {
        const V3D onward = i + 1 < path.size() ? (path[i + 1] - path[i]).normalized() : heading;
        const V3D mitre = heading + onward;
        for (V3D& point : outline) {
            // Slides the point along the pipe until it lies in the mitre plane through path[i].
            // Where a pipe of radius 1 turns from +x to +z at x = 10, its inner side stops at 9
            // and its outer side at 11. A path that doubles straight back would make the divisor
            // zero.
            point += heading * (dot(path[i] - point, mitre) / dot(heading, mitre));
        }
        outlines.push_back(outline);
        heading = onward;
    }
    return skin(outlines, sides > 4 ? Shading::Smooth : Shading::Flat);
}

Solid hoop(double radius, double thickness, double degrees, int steps, int sides) {
    std::vector<Outline> outlines;
    for (int step = 0; step <= steps; ++step) {
        const double turn = FULL_TURN * degrees / 360 * step / steps;
        const V3D outward{std::cos(turn), 0, std::sin(turn)};
        Outline& outline = outlines.emplace_back();
        for (int i = 0; i < sides; ++i) {
            const double angle = cornerAngle(i, sides);
            outline.push_back(outward * (radius + thickness * std::cos(angle)) +
                              V3D::Y_AXIS * (thickness * std::sin(angle)));
        }
    }
    return skin(outlines, sides > 4 ? Shading::Smooth : Shading::Creased);
}

Solid truss(const V3D& from, const V3D& to, double width, double endWidth) {
    constexpr double CHORD = 0.11;
    constexpr double BRACE = 0.07;
    const V3D right = anyPerpendicular((to - from).normalized());
    const V3D up = cross(right, (to - from).normalized());
    const V3D toChord[] = {right + up, right - up, -right - up, up - right};
    const double meanWidth = (width + endWidth) / 2;
    // Makes bays slightly longer than the mean width: a length of 10 and a mean width of 1 give 9.
    const int bays = std::max(2, static_cast<int>(distance(from, to) / meanWidth / 1.1));
    const auto joint = [&](int chord, int bay) {
        const double along = static_cast<double>(bay) / bays;
        return lerp(from, to, along) + toChord[chord % 4] * (std::lerp(width, endWidth, along) / 2);
    };

    Solid solid;
    for (int chord = 0; chord < 4; ++chord) {
        solid.add(tube({joint(chord, 0), joint(chord, bays)}, meanWidth * CHORD, 4));
        for (int bay = 0; bay < bays; ++bay) {
            // Braces run from chord to chord + 1 in even bays and back in odd ones, which makes
            // one zigzag along each side. The fourth side asks for chord 4, which joint wraps to
            // 0.
            solid.add(tube({joint(chord + bay % 2, bay), joint(chord + 1 - bay % 2, bay + 1)}, meanWidth * BRACE, 3));
        }
    }
    return solid;
}

} // namespace quellan::bake::kit
