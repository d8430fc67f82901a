// The patterns of the surface sheet.

#include <algorithm>
#include <cmath>
#include <numbers>
#include <string_view>
#include <utility>

#include "bake/meshes/Surface.h"
#include "bake/toolbox/Noise.h"

namespace quellan::bake {

namespace {

/// One pixel of a cell, over which edges are softened.
constexpr double SOFT = 1.0 / 32;

double fraction(double value) {
    // Floor rather than truncation keeps the pattern running below zero: -0.25 gives 0.75.
    return value - std::floor(value);
}

/// 1 where the place within the cell lies between `from` and `to`.
double within(double value, double from, double to) {
    const double place = fraction(value);
    // The second step has its edges reversed, so it falls where the first one rises. Both pass
    // their midpoint exactly at `from` and `to`.
    return smoothStep(from - SOFT, from + SOFT, place) * smoothStep(to + SOFT, to - SOFT, place);
}

/// 1 on the borders between cells.
double seam(double value, double width) {
    return 1 - within(value, width, 1 - width);
}

/// 0 to 1, the same throughout a cell.
double chance(double x, double y) {
    // The fixed seed gives a cell the same value in every pattern that asks for it.
    return Noise(7).white(static_cast<int>(std::floor(x)), static_cast<int>(std::floor(y)));
}

double wave(double value) {
    // Peaks at 1 on whole numbers and drops to 0 half way between them.
    return 0.5 + 0.5 * std::cos(2 * std::numbers::pi * value);
}

Mark panels(double x, double y) {
    const double joint = std::max(seam(x, 0.02), seam(y, 0.02));
    // Brightness varies from 0.96 to 1.01 from panel to panel, and the joints are sunk.
    return {.second = joint, .brightness = 0.96 + 0.05 * chance(x, y), .height = -0.012 * joint};
}

Mark glazed(double pane, double x, double y) {
    // Lights a whole pane or none of it. Multiplying by nothing but the pane keeps the glow off
    // the wall.
    const double lit = chance(x, y) > 0.58 ? pane : 0;
    return {.second = pane, .brightness = 1 - 0.12 * seam(y, 0.02), .height = -0.015 * pane, .lit = lit};
}

Mark windows(double x, double y) {
    return glazed(within(x, 0.2, 0.8) * within(y, 0.28, 0.64), x, y);
}

Mark ribbons(double x, double y) {
    return glazed(within(x, 0.04, 0.96) * within(y, 0.24, 0.68), x, y);
}

Mark ribs(double x, double) {
    return {.second = wave(x * 2), .height = -0.04 * wave(x * 2)};
}

Mark louvres(double, double y) {
    // Doubling y puts two gaps into each cell, from 0.15 to 0.35 and from 0.65 to 0.85.
    const double gap = within(y * 2, 0.3, 0.7);
    return {.second = gap, .height = -0.02 * gap};
}

Mark stripes(double x, double y) {
    // The sum makes the stripes diagonal, and one cell further in x or y gives the same value, so
    // they continue across cells.
    return {.second = within(x + y, 0.25, 0.75)};
}

Mark panes(double x, double y) {
    const double frame = std::max(seam(x, 0.05), seam(y, 0.05));
    // The tint of a pane fades to 1 under the frame, which therefore looks alike everywhere.
    return {.second = frame, .brightness = mix(0.8 + 0.3 * chance(x, y), 1, frame), .height = 0.015 * frame};
}

Mark furrows(double x, double y) {
    const double leaves = 0.5 + Noise(3).smooth(x * 5, y * 5);
    // The leaves shift the threshold a little, which makes the edges of the gaps ragged.
    const double gap = smoothStep(0.6, 0.9, wave(x * 2) + 0.15 * leaves);
    return {.second = gap, .brightness = 0.88 + 0.18 * leaves, .height = -0.04 * gap};
}

} // namespace

Pattern findPattern(std::string_view name) {
    constexpr std::pair<std::string_view, Pattern> PATTERNS[] = {
        {"panels", panels},   {"windows", windows}, {"ribbons", ribbons}, {"ribs", ribs},
        {"louvres", louvres}, {"stripes", stripes}, {"panes", panes},     {"furrows", furrows}};
    for (const auto& [known, pattern] : PATTERNS) {
        if (known == name) {
            return pattern;
        }
    }
    // An unknown name gives null, which the caller has to check before calling the pattern.
    return nullptr;
}

} // namespace quellan::bake
