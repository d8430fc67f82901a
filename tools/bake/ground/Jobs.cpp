// Bakes the textures of the land, the water and the weather from the recipes in assets/ground.

#include <fmt/core.h>

#include <algorithm>
#include <array>
#include <string>
#include <string_view>
#include <vector>

#include "bake/ground/Patterns.h"
#include "bake/ground/PropMaker.h"
#include "bake/toolbox/Atlas.h"

namespace quellan::bake::ground {

namespace {

struct Pattern {
    std::string_view name;
    Image (*paint)(RecipeLine&);
};

// Holds the patterns that give a single image and need only the line's settings. A new one of that
// sort needs just an entry here, while "props" and "sky" give other results and have branches of
// their own in bakeLine.
constexpr std::array<Pattern, 9> PATTERNS{{{"soil", soil},
                                           {"rock", rock},
                                           {"sand", sand},
                                           {"meadow", meadow},
                                           {"relief", relief},
                                           {"growth", growth},
                                           {"waves", waves},
                                           {"shadows", cloudShadows},
                                           {"dust", dust}}};

/// Block compression would band the quiet gradients of these textures, which fill the whole screen.
constexpr TextureOptions PLAIN{TextureFormat::BGRA};

// Draws every kind in every variant and puts the colours and the normals of each under the same
// name in two atlases. The name is the sprite type in two digits: variant 2 of Plants is 3 * 3 + 2
// + 1, so "12".
void bakeProps(const Workbench& bench, const std::string& number, const PropStyle& style) {
    constexpr int BORDER = 8;
    constexpr TextureOptions PAGE{.format = TextureFormat::BGRA, .maxLevels = 4};
    std::vector<Sprite> colors;
    std::vector<Sprite> normals;
    for (int kind = 0; kind < PROP_KINDS; ++kind) {
        for (int variant = 0; variant < PROP_VARIANTS; ++variant) {
            const Diorama prop = PropMaker::make(style, static_cast<PropKind>(kind), variant);
            const std::string name = fmt::format("{:02}", propType(static_cast<PropKind>(kind), variant));
            colors.push_back({name, prop.colors()});
            normals.push_back({name, prop.normals()});
        }
    }
    Atlas::pack(colors, BORDER).write(bench, "spritesheets/compress/groundsprites" + number + ".atlas", PAGE);
    Atlas::pack(normals, BORDER).write(bench, "spritesheets/normal/groundnormals" + number + ".atlas", PAGE);
}

// Takes the line by value, because reading uses up its words: first the pattern, then the target,
// then whatever settings the painter asks for. The target is a path for all patterns but "props",
// where it is the number that ends both atlas names.
void bakeLine(const Workbench& bench, RecipeLine line) {
    const std::string pattern = line.word();
    const std::string target = line.word();
    if (pattern == "props") {
        bakeProps(bench, target, PropStyle::read(line));
    } else if (pattern == "sky") {
        bench.write(target, encodeCubeTexture(sky(line), PLAIN));
    } else if (const auto* found = std::ranges::find(PATTERNS, pattern, &Pattern::name); found != PATTERNS.end()) {
        bench.write(target, encodeTexture(found->paint(line), PLAIN));
    } else {
        line.fail("unknown pattern " + pattern);
    }
    // Comes after the painter, which must have taken its settings by then.
    line.finish();
}

// Lines that are blank or hold only a comment are not in the list, so each one handled here has at
// least a first word.
void bakeRecipes(const Workbench& bench, const std::string& file) {
    const Source source = bench.read(file);
    for (const Source::Line& line : source.lines()) {
        bakeLine(bench, {source, line});
    }
}

} // namespace

void addJobs(JobList& jobs) {
    for (const std::string& file : jobs.find("ground", ".txt")) {
        // Each recipe file becomes one job. The job holds its own copy of the name, since a
        // reference would dangle if it ran after this loop.
        jobs.add({file, {file}, [file](Workbench& bench) { bakeRecipes(bench, file); }});
    }
}

} // namespace quellan::bake::ground
