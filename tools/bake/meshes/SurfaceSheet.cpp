/*
 * Reads the list of surfaces, gives each a tile on one square sheet, and paints that sheet as
 * colours, normals or materials. Patterned surfaces get large tiles from the top left, plain ones
 * small tiles in the bottom right. All three sheets go through paint with the same layout, so one
 * pair of texture coordinates fits them all. inPattern and inPlain undo the mapping from pixels
 * that paint uses, so these must change together.
 */
#include "bake/meshes/SurfaceSheet.h"

#include <algorithm>

#include "bake/meshes/Statement.h"

namespace quellan::bake {

namespace {

// In pixels. A large tile is 256 / 32 = 8 cells wide, margins included.
constexpr int CELL = 32;
constexpr int LARGE_TILE = 256;
constexpr int SMALL_TILE = 64;
constexpr int LARGE_COLUMNS = SurfaceSheet::SIDE / LARGE_TILE;
/// The small tiles fill the bottom right, in the place of two large ones.
constexpr int LARGE_TILES = LARGE_COLUMNS * LARGE_COLUMNS - 2;
// 512 / 64 = 8 columns, and 4 rows of them make 32 small tiles.
constexpr int SMALL_COLUMNS = 2 * LARGE_TILE / SMALL_TILE;
constexpr int SMALL_TILES = SMALL_COLUMNS * LARGE_TILE / SMALL_TILE;

constexpr Color WINDOW_LIGHT = Color::hex(0xFFC95E);
constexpr double WINDOW_SHINE = 0.05;
/// What is left of a colour at the foot of a shape; a little blue, like shade under an open sky.
constexpr Color FOOT_SHADE{0.7, 0.72, 0.78};

Surface readSurface(const Statement& line) {
    Surface surface{.color = line.color(line.word(1)),
                    .shine = line.number("shine", 0),
                    .painted = line.text("tint") == "yes",
                    .glows = line.text("glow") == "yes"};
    // The options for patterns are read only in here, so a plain surface with a "cell" is turned
    // down by rejectUnusedOptions, which has to come after all reading.
    if (line.wordCount() > 2) {
        surface.pattern = findPattern(line.word(2));
        if (!surface.pattern) {
            line.fail("there is no pattern " + line.word(2));
        }
        surface.secondColor = line.color(line.word(3));
        surface.cell = line.number("cell", 1);
        surface.edge = line.text("edge");
        surface.top = line.text("top");
    }
    line.rejectUnusedOptions();
    return surface;
}

Color shaded(const Color& color, double shade) {
    // A shade of 0 keeps the colour, and 1 leaves 0.7 of its red.
    return mix(color, {color.r * FOOT_SHADE.r, color.g * FOOT_SHADE.g, color.b * FOOT_SHADE.b}, shade);
}

/// The mesh pass reads red as a tilt to the left, and green as a tilt upward.
Color normalColor(const V3D& leftUpOut) {
    const V3D n = leftUpOut.normalized();
    // Moves the range from -1 to 1 into 0 to 1: a flat surface becomes 0.5, 0.5, 1.
    return {0.5 + n.x / 2, 0.5 + n.y / 2, 0.5 + n.z / 2};
}

Color patternColor(const Surface& surface, double x, double y) {
    const Mark mark = surface.pattern(x, y);
    const Color color = mix(surface.color, surface.secondColor, mark.second).shaded(mark.brightness);
    // y runs down, so this darkens the lowest cells of the tile, by at most 0.8 of the full shade.
    const double foot = 0.8 * smoothStep(SurfaceSheet::CELLS - 1, SurfaceSheet::CELLS + 0.2, y);
    // The light is mixed in last, so that lit windows at the foot are not darkened.
    return mix(shaded(color, foot), WINDOW_LIGHT, mark.lit);
}

Color plainColor(const Surface& surface, double, double y) {
    // Outside 0 to 1 lie the margins, which keep the colour at the end of the gradient.
    return shaded(surface.color, surface.glows ? 0 : std::clamp(y, 0.0, 1.0));
}

Color patternNormal(const Surface& surface, double x, double y) {
    constexpr double STEP = 1.0 / CELL;
    const auto height = [&](double dx, double dy) { return surface.pattern(x + dx, y + dy).height; };
    // Compares the heights one pixel to either side, over a run of two pixels. A height that rises
    // to the right makes x positive, a tilt to the left; one that rises downward tilts up.
    const V3D relief{height(STEP, 0) - height(-STEP, 0), height(0, STEP) - height(0, -STEP), 2 * STEP};
    // Nothing shines by itself in the mesh pass, so a lit window is turned to the sky, where the sun always reaches it.
    return normalColor(lerp(relief.normalized(), {0, 1, 0.15}, surface.pattern(x, y).lit));
}

Color plainNormal(const Surface&, double, double) {
    return normalColor(V3D::Z_AXIS);
}

Color plainMaterial(const Surface& surface, double, double) {
    // Red is the shine and green says whether the tint applies, as Studio reads them.
    return {surface.shine, surface.painted ? 1.0 : 0.0, 0};
}

Color patternMaterial(const Surface& surface, double x, double y) {
    return {surface.shine + WINDOW_SHINE * surface.pattern(x, y).lit, surface.painted ? 1.0 : 0.0, 0};
}

} // namespace

SurfaceSheet::SurfaceSheet(const Source& list) {
    int large = 0;
    int small = 0;
    for (const Source::Line& words : list.lines()) {
        const Statement line(list, words);
        Surface surface = readSurface(line);
        if (surface.pattern) {
            // A patterned surface must name an edge, while top may be left out. The surface itself
            // is entered only further down, so it cannot name itself.
            if (!has(surface.edge) || (!surface.top.empty() && !has(surface.top))) {
                line.fail("edge and top must name surfaces from further up");
            }
            surface.x = large % LARGE_COLUMNS * LARGE_TILE;
            // The counter moves on only here, after the column has been taken from it.
            surface.y = large++ / LARGE_COLUMNS * LARGE_TILE;
        } else {
            surface.x = SIDE - 2 * LARGE_TILE + small % SMALL_COLUMNS * SMALL_TILE;
            // The ninth small tile, with `small` at 8, goes to column 0 of the second row, 64
            // pixels down.
            surface.y = SIDE - LARGE_TILE + small++ / SMALL_COLUMNS * SMALL_TILE;
        }
        // Both counters already include this surface, so being equal to the limit is still
        // allowed.
        if (large > LARGE_TILES || small > SMALL_TILES) {
            line.fail("the sheet is full");
        }
        // emplace changes nothing when the name exists, and says so.
        if (!mSurfaces.emplace(line.word(0), surface).second) {
            line.fail(line.word(0) + " is already defined");
        }
    }
}

SurfaceSheet::Coordinates SurfaceSheet::inPattern(const Surface& surface, double x, double y) {
    // The half skips the margin: cell 0 begins 16 pixels into the tile. Dividing by the side gives
    // coordinates as a share of the sheet.
    return {(surface.x + (x + 0.5) * CELL) / SIDE, (surface.y + (y + 0.5) * CELL) / SIDE};
}

SurfaceSheet::Coordinates SurfaceSheet::inPlain(const Surface& surface, double rise) {
    // Goes down the middle of the tile. A rise of 1 lands 16 pixels from its top, where the colour
    // is unshaded, and a rise of 0 at 48, where the shade is full.
    return {(surface.x + SMALL_TILE * 0.5) / SIDE, (surface.y + SMALL_TILE * (0.75 - rise / 2)) / SIDE};
}

Image SurfaceSheet::paintColors() const {
    return paint(patternColor, plainColor);
}

Image SurfaceSheet::paintNormals() const {
    return paint(patternNormal, plainNormal);
}

Image SurfaceSheet::paintMaterials() const {
    return paint(patternMaterial, plainMaterial);
}

Image SurfaceSheet::paint(Shader patterned, Shader plain) const {
    // Places that no surface takes stay grey.
    Image sheet(SIDE, SIDE, Color::grey(0.5));
    for (const auto& [name, surface] : mSurfaces) {
        const int side = surface.pattern ? LARGE_TILE : SMALL_TILE;
        const Shader shade = surface.pattern ? patterned : plain;
        // Both kinds of tile have a margin of half their unit, which for a plain tile is the whole gradient.
        const auto place = [](int pixel) { return (pixel + 0.5) / CELL - 0.5; };
        for (int y = 0; y < side; ++y) {
            for (int x = 0; x < side; ++x) {
                sheet.set(surface.x + x, surface.y + y, shade(surface, place(x), place(y)));
            }
        }
    }
    return sheet;
}

} // namespace quellan::bake
