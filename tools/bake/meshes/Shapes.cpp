/*
 * Turns one line of a recipe into geometry and into the places where it goes. readShape picks a
 * reader from a table by the line's first word; the reader takes its measures from the words and
 * options and hands them to the kit. readPlacements reads the placing options of the same line on
 * its own and returns one matrix per copy. Neither applies the other's result, so the caller joins
 * them. Each option that is read gets noted in the Statement, so a check for unused options
 * belongs after both calls.
 */
#include "bake/meshes/Shapes.h"

#include <algorithm>
#include <string_view>
#include <utility>
#include <vector>

#include "bake/meshes/Kit.h"

namespace quellan::bake {

namespace {

// A line reads: shape, surface, position, measures. Shapes that run through points have no position.
constexpr size_t POSITION = 2;
// For tube and truss, word 2 holds the radius or the widths, and their points start here.
constexpr size_t MEASURES = 3;

constexpr double BEVEL_SHARE = 0.1;
constexpr double LARGEST_BEVEL = 0.22;
/// A finer bevel would not show, and would triple the faces.
constexpr double SMALLEST_BEVEL = 0.035;

bool runsThroughPoints(const Statement& line) {
    return line.word(0) == "tube" || line.word(0) == "truss";
}

// The default is a tenth of the smallest side: a side of 1 gives 0.1, a side of 3 is held at 0.22,
// and a side of 0.3 would give 0.03, which is too fine and becomes 0. A bevel written on the line
// is passed on without these limits.
double readBevel(const Statement& line, double smallestSide) {
    const double natural = std::min(smallestSide * BEVEL_SHARE, LARGEST_BEVEL);
    return line.number("bevel", natural < SMALLEST_BEVEL ? 0 : natural);
}

// The default grows with the radius: 0.5 gives 10 sides, 1 gives 12, 3 gives 16, and 5 or more
// gives 32.
int readSides(const Statement& line, double radius) {
    return line.count("sides", radius < 0.7 ? 10 : radius < 1.5 ? 12 : radius < 5 ? 16 : 32, 3);
}

kit::Profile readProfile(const Statement& line, size_t first, size_t fewest) {
    kit::Profile profile;
    // The loop runs to at least `fewest` points even when the line has fewer words. Reading the
    // absent word then fails with "the line is too short", so no separate check is needed.
    for (size_t i = first; i < std::max(line.wordCount(), first + fewest); ++i) {
        const auto point = line.numbers(i, 2, 2);
        profile.push_back({point[0], point[1]});
    }
    return profile;
}

Solid readBox(const Statement& line) {
    const V3D size = line.vector(MEASURES);
    const auto taper = line.numbers("taper", {1, 1});
    return kit::box(size, readBevel(line, std::min({size.x, size.y, size.z})), {taper[0], 1, taper[1]});
}

Solid readCylinder(const Statement& line) {
    const auto size = line.numbers(MEASURES, 2, 3);
    // Without a third number the top is as wide as the foot. A top radius of 0 also brings the
    // default bevel down to 0, because the smaller measure decides.
    const double topRadius = size.size() > 2 ? size[2] : size[0];
    return kit::cylinder(size[0], size[1], topRadius, readBevel(line, std::min(topRadius, size[1])),
                         readSides(line, size[0]));
}

Solid readDome(const Statement& line) {
    const auto size = line.numbers(MEASURES, 1, 2);
    // A single number is both front and back, so it serves for both measures.
    return kit::dome(size.front(), size.back(), readSides(line, size.front()));
}

Solid readBall(const Statement& line) {
    const double radius = line.numbers(MEASURES, 1, 1).front();
    return kit::ball(radius, readSides(line, radius));
}

Solid readLathe(const Statement& line) {
    const kit::Profile profile = readProfile(line, MEASURES, 2);
    // The widest point of the profile sets the number of sides. readProfile has made sure of two
    // points, so the maximum exists.
    return kit::lathe(profile, readSides(line, std::ranges::max(profile, {}, &kit::Point::across).across));
}

Solid readPlate(const Statement& line) {
    const double thickness = line.numbers(MEASURES, 1, 1).front();
    return kit::extrusion(readProfile(line, MEASURES + 1, 3), thickness, readBevel(line, thickness));
}

/// A plate on its side: the profile is (z, y), and the thickness lies evenly about x = 0.
Solid readPrism(const Statement& line) {
    const double width = line.numbers(MEASURES, 1, 1).front();
    // readPlate reads the same words again, with the width as its thickness. The axes are swapped
    // in a cycle (x to z, y to x, z to y), which is a turn and not a mirroring, so the faces keep
    // their winding.
    return readPlate(line).transformed(M3D::fromBase(V3D::Z_AXIS, V3D::X_AXIS, V3D::Y_AXIS, {-width / 2, 0, 0}));
}

Solid readLoft(const Statement& line) {
    std::vector<kit::Section> sections;
    // As in readProfile, running to at least two sections makes a short line fail.
    for (size_t i = MEASURES; i < std::max(line.wordCount(), MEASURES + 2); ++i) {
        const auto cut = line.numbers(i, 3, 4);
        sections.push_back({cut[0], cut[1], cut[2], cut.size() > 3 ? cut[3] : 0});
    }
    return kit::loft(sections, line.number("square", 0));
}

Solid readHoop(const Statement& line) {
    const auto size = line.numbers(MEASURES, 2, 2);
    return kit::hoop(size[0], size[1], line.number("arc", 360), line.count("steps", 16, 2), line.count("sides", 6, 3));
}

Solid readTube(const Statement& line) {
    const double radius = line.numbers(POSITION, 1, 1).front();
    Outline path;
    for (size_t i = MEASURES; i < std::max(line.wordCount(), MEASURES + 2); ++i) {
        path.push_back(line.vector(i));
    }
    return kit::tube(path, radius, line.count("sides", radius < 0.12 ? 4 : radius < 0.4 ? 6 : 10, 3));
}

Solid readTruss(const Statement& line) {
    const auto widths = line.numbers(POSITION, 1, 2);
    // A single width serves both ends.
    return kit::truss(line.vector(MEASURES), line.vector(MEASURES + 1), widths.front(), widths.back());
}

struct Shape {
    std::string_view name;
    Solid (*read)(const Statement&);
};
constexpr Shape SHAPES[] = {{"box", readBox},     {"cyl", readCylinder}, {"dome", readDome},   {"ball", readBall},
                            {"lathe", readLathe}, {"plate", readPlate},  {"prism", readPrism}, {"loft", readLoft},
                            {"hoop", readHoop},   {"tube", readTube},    {"truss", readTruss}};

/// Makes `count` copies of every placement, each one `step` further than the last.
void repeat(std::vector<M3D>& placements, int count, const M3D& step) {
    // The total is fixed first, because the list grows in the loop. Copies are made from earlier
    // copies: with 2 placements and a count of 3, entries 2 and 3 are one step on, and entries 4
    // and 5 are made from those, two steps on. A count of 1 adds nothing.
    const size_t total = placements.size() * static_cast<size_t>(count);
    for (size_t i = 0; placements.size() < total; ++i) {
        placements.push_back(placements[i] * step);
    }
}

} // namespace

Solid readShape(const Statement& line) {
    const Shape* shape = std::ranges::find(SHAPES, line.word(0), &Shape::name);
    if (shape == std::end(SHAPES)) {
        line.fail("there is no shape " + line.word(0));
    }
    Solid solid = shape->read(line);
    // Written as a negation so that a volume that is not a number is refused too.
    if (!(solid.volume() > 0)) {
        line.fail("the shape is empty");
    }
    return solid;
}

std::vector<M3D> readPlacements(const Statement& line) {
    const V3D scale = line.vector("scale", {1, 1, 1});
    // Word 2 of a tube or truss is not a position, and its points already say where it lies.
    const V3D position = runsThroughPoints(line) ? V3D{} : line.vector(POSITION);
    // A scale of 0 on one axis would flatten the shape. Negative scales pass, and mirror it.
    if (scale.x * scale.y * scale.z == 0) {
        line.fail("the scale is zero");
    }
    // The leftmost matrix acts first: the shape is scaled, rolled, pitched and turned about its
    // own origin, and only then moved. Moving it earlier would swing it around the origin of the
    // model.
    std::vector placements{M3D::createScaleMatrix(scale.x, scale.y, scale.z) *
                           M3D::createRotationMatrix(V3D::Z_AXIS, line.number("roll", 0)) *
                           M3D::createRotationMatrix(V3D::X_AXIS, line.number("pitch", 0)) *
                           M3D::createRotationMatrix(V3D::Y_AXIS, line.number("turn", 0)) *
                           M3D::createTranslationMatrix(position.x, position.y, position.z)};

    // "xs=3,2" gives three copies at 0, 2 and 4 along x. A lone number stands for both values, so
    // "xs=3" gives three copies 3 apart. The rows multiply: with "zs=2,5" as well there are 6
    // copies.
    for (const auto& [key, axis] : {std::pair{"xs", V3D::X_AXIS}, {"ys", V3D::Y_AXIS}, {"zs", V3D::Z_AXIS}}) {
        const auto row = line.numbers(key, {1, 0});
        const V3D step = axis * row[1];
        // The count is clamped before the cast, so it always fits an int; a fraction is then cut
        // off, and 2.9 makes 2 copies.
        repeat(placements, static_cast<int>(std::clamp(row[0], 1.0, 256.0)),
               M3D::createTranslationMatrix(step.x, step.y, step.z));
    }
    // The mirror acts after the move, so the copies lie across the model's origin and not across
    // the shape's own middle. "xz" doubles twice, which makes four.
    for (const char axis : line.text("mirror")) {
        if (axis != 'x' && axis != 'z') {
            line.fail("mirror takes x, z or xz");
        }
        repeat(placements, 2, M3D::createScaleMatrix(axis == 'x' ? -1 : 1, 1, axis == 'z' ? -1 : 1));
    }
    const int around = line.count("ring", 1, 1);
    // The ring turns about the model's y axis, so the distance from that axis is its radius. By
    // default the copies share the full circle: "ring=4" sets them 90 degrees apart. The count is
    // at least 1, so the division holds.
    repeat(placements, around, M3D::createRotationMatrix(V3D::Y_AXIS, line.number("step", 360.0 / around)));
    // Comes last, so that it turns the whole arrangement of rows, mirrors and rings as one.
    const M3D swing = M3D::createRotationMatrix(V3D::Y_AXIS, line.number("swing", 0));
    for (M3D& placement : placements) {
        placement *= swing;
    }
    return placements;
}

} // namespace quellan::bake
