#pragma once

// The modelling kit: the closed shapes from which every model is built. They stand on the origin, with y up.

#include <vector>

#include "bake/meshes/Skin.h"

namespace quellan::bake::kit {

/// A point of a profile. For a lathe, `across` is the radius.
struct Point {
    double across = 0;
    double up = 0;
};
using Profile = std::vector<Point>;

/// A cut through a hull, at right angles to z.
struct Section {
    double z = 0;
    double width = 0;
    double height = 0;
    double centreY = 0;
};

/// The top is `taper` times as wide (x) and deep (z) as the foot.
Solid box(const V3D& size, double bevel, const V3D& taper);
Solid lathe(const Profile& profile, int sides);
Solid cylinder(double radius, double height, double topRadius, double bevel, int sides);
Solid dome(double radius, double height, int sides);
/// Around the origin.
Solid ball(double radius, int sides);
/// A plan (x, z), raised to `height` with bevelled edges.
Solid extrusion(const Profile& plan, double height, double bevel);
/// A hull along z. `squareness` is 0 for oval sections, and near 1 for boxy ones.
Solid loft(const std::vector<Section>& sections, double squareness);
/// A pipe with mitred bends.
Solid tube(const Outline& path, double radius, int sides);
/// A pipe bent around y, from +x through +z by `degrees`.
Solid hoop(double radius, double thickness, double degrees, int steps, int sides);
/// A square lattice girder that narrows from `width` to `endWidth`.
Solid truss(const V3D& from, const V3D& to, double width, double endWidth);

} // namespace quellan::bake::kit
