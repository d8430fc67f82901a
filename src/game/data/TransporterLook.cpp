/*
 * Describes how each transporter type looks: its model file, its size and its light flares. The
 * compact rows of ROWS are the single source. The first call of TransporterLook::of expands them
 * into a map that later calls share, while sizeOf searches the rows directly. Unknown types get a
 * fallback in both, but not the same one.
 */
#include "game/data/TransporterLook.h"

#include <fmt/core.h>

#include <algorithm>
#include <map>

namespace quellan {
namespace {

// Has to be a type in ROWS, since the lookup with at() throws otherwise.
constexpr int FALLBACK_TYPE = 1;
/// Type 0 has a size but no look of its own.
constexpr double SIZE_OF_TYPE_ZERO = 0.6;

/// The light has a mirror image on the vehicle's left.
constexpr bool PAIR = true;

// An offset from the vehicle along its forward, up and right axes, and the flare's size. Negative
// values lie behind, below or to the left.
struct Light {
    double fw, up, ri, size;
    bool pair = false;
};

struct Row {
    int type;
    double size;
    // Slots that a row doesn't fill are zeroed. Their size of 0 tells lookOf to skip them, so a
    // real light needs a size above 0.
    Light lights[4];
};

// Types are found by value, not by position, so gaps such as the one from 33 to 101 do no harm.
// Each type may appear once: of a duplicate, both lookups would use the first row.
constexpr Row ROWS[] = {
    {1, 0.55, {{0.08, 0.02, 0.03, 0.05, PAIR}}},
    {2, 0.6, {{0.123, 0.033, 0.06, 0.07, PAIR}}},
    {3, 0.7, {{0.085, 0.04, 0.04, 0.07, PAIR}}},
    {4, 0.65, {{0.08, 0.02, 0.05, 0.07, PAIR}}},
    {5, 0.6, {{0.08, 0.04, 0.045, 0.05, PAIR}}},
    {6, 0.6, {{0.145, 0.02, 0.05, 0.05, PAIR}}},
    {7, 0.55, {{0.08, 0.06, 0.06, 0.06, PAIR}}},
    {8, 0.5, {{0.08, 0.02, 0, 0.1}}},
    {9, 0.6, {{0.1, 0.04, 0.05, 0.05, PAIR}}},
    {10,
     0.7,
     {{0.125, 0.05, 0.06, 0.05}, {0.125, 0.05, 0.035, 0.05}, {0.125, 0.05, -0.035, 0.05}, {0.125, 0.05, -0.06, 0.05}}},
    {11, 0.65, {{0.1, 0.1, 0.03, 0.04, PAIR}}},
    {12, 0.6, {{0.04, 0.023, 0.03, 0.07, PAIR}}},
    {13, 0.7, {{0.06, 0.02, 0.05, 0.05, PAIR}}},
    {14, 0.7, {{0.13, 0.05, 0.04, 0.05, PAIR}}},
    {15, 0.6, {{-0.04, 0.08, 0.07, 0.04, PAIR}, {-0.02, 0.03, 0.07, 0.06, PAIR}}},
    {16, 0.6, {{0.15, 0.03, 0.05, 0.1, PAIR}}},
    {17, 0.7, {{0.1, 0.03, 0.05, 0.05, PAIR}}},
    {18, 0.65, {{0.12, 0.05, 0.04, 0.06, PAIR}}},
    {19, 0.6, {{0.12, 0.05, 0.05, 0.1, PAIR}}},
    {20, 0.75, {{0.09, 0.05, 0.02, 0.04, PAIR}}},
    {21, 0.6, {{0.13, 0.03, 0.03, 0.06, PAIR}}},
    {22, 0.75, {{0.13, 0.05, 0.03, 0.1, PAIR}}},
    {23, 0.45, {{0.09, 0.07, 0.03, 0.06, PAIR}}},
    {24, 0.8, {{0.1, 0.05, 0, 0.05}}},
    {25, 0.6, {{0.13, 0.02, 0, 0.07}, {-0.13, 0.05, 0.08, 0.05, PAIR}}},
    {26, 0.6, {{0.01, 0.08, 0.1, 0.06, PAIR}, {-0.15, 0.1, -0.04, 0.08}}},
    {27, 0.7, {{0.07, 0.05, 0.06, 0.05, PAIR}, {-0.14, 0.1, 0, 0.07}}},
    {28, 0.55, {{0.13, 0.05, 0, 0.06}, {-0.13, 0.05, 0, 0.1}}},
    {29, 0.7, {{-0.06, 0.015, 0.065, 0.07, PAIR}, {0.11, 0.05, 0.03, 0.05, PAIR}}},
    {30, 0.6, {{0.15, 0.05, 0, 0.07}, {-0.02, -0.02, 0.1, 0.05, PAIR}}},
    {31, 0.75, {{0.07, 0.08, 0, 0.08}, {-0.015, -0.02, 0.06, 0.06, PAIR}}},
    {32, 0.65, {{0.13, 0.05, 0, 0.08}, {-0.13, 0.05, 0, 0.09}}},
    {33, 1, {{0.13, 0.05, 0.03, 0.1, PAIR}}},
    {101, 0.6, {{0.13, 0.05, 0.07, 0.06, PAIR}}},
    {102, 0.6, {{0.14, 0.05, 0.07, 0.1, PAIR}}},
    {103, 0.6, {{0.13, 0.05, 0.05, 0.06, PAIR}}},
    {104, 0.6, {{0.13, 0.05, 0.04, 0.08, PAIR}}},
    {105, 0.6, {{0.14, 0.05, 0.07, 0.1, PAIR}}},
    {106, 0.6, {{0.03, 0.035, 0.05, 0.07, PAIR}}},
    {107, 0.6, {{-0.17, 0.05, 0, 0.1}, {0.17, 0.05, 0, 0.1}}},
    {108, 0.6, {{-0.1, 0.05, 0, 0.08}, {0.04, 0.02, 0.12, 0.07, PAIR}}},
};

TransporterLook lookOf(const Row& row) {
    // Pads to at least two digits: 7 gives "t07.3do" and 101 gives "t101.3do".
    TransporterLook look{fmt::format("t{:02}.3do", row.type), {}};
    for (const Light& light : row.lights) {
        if (light.size > 0) {
            look.flares.push_back({light.fw, light.up, light.ri, light.size});
        }
        if (light.pair) {
            // Only the sideways offset changes its sign: type 1 gets flares at 0.03 and -0.03. The
            // two pairs of type 15 become four flares.
            look.flares.push_back({light.fw, light.up, -light.ri, light.size});
        }
    }
    return look;
}

std::map<int, TransporterLook> allLooks() {
    std::map<int, TransporterLook> looks;
    for (const Row& row : ROWS) {
        looks.emplace(row.type, lookOf(row));
    }
    return looks;
}

} // namespace

const TransporterLook& TransporterLook::of(int type) {
    // Built once and never changed, so the returned references stay valid while the program runs.
    static const std::map<int, TransporterLook> LOOKS = allLooks();
    const auto found = LOOKS.find(type);
    return found != LOOKS.end() ? found->second : LOOKS.at(FALLBACK_TYPE);
}

double TransporterLook::sizeOf(int type) {
    if (const Row* row = std::ranges::find(ROWS, type, &Row::type); row != std::end(ROWS)) {
        return row->size;
    }
    // An unknown type such as 50 gets size 1, although of() gives it the look of type 1, whose own
    // size is 0.55.
    return type == 0 ? SIZE_OF_TYPE_ZERO : 1;
}

} // namespace quellan
