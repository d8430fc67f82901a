/*
 * Rewrites a list of icons as SVG text, one symbol for each entry, by filling a template with the
 * entry's words and the look of its style. Names that begin with "$" are passed on as they stand.
 * The result keeps the path of the list and its line numbers.
 */
#include "bake/sprites/IconList.h"

#include <fmt/core.h>

#include <algorithm>
#include <array>
#include <span>
#include <string>
#include <string_view>

namespace quellan::bake::sprites {

namespace {

constexpr int SPRITE_SIDE = 96;

struct Style {
    std::string_view name;
    /// Drawn under the icon.
    std::string_view backdrop;
    // Fills the icon unless the entry names a colour itself.
    std::string_view color;
    int iconSide = 0;
};

// The first style is the default. The backdrops must not contain line breaks, which would shift
// the entries after them.
constexpr std::array STYLES{
    Style{"plain", "", "#FFFFFF", 80},
    Style{"round", R"(<circle cx="48" cy="48" r="45" fill="$control" stroke="$controlEdge" stroke-width="3"/>)",
          "$text", 48},
    Style{"accent", R"(<circle cx="48" cy="48" r="46.5" fill="$accent"/>)", "$ink", 50},
    Style{"info", R"(<circle cx="48" cy="48" r="45" fill="$infoDark" stroke="$info" stroke-width="3"/>)", "$text", 48},
};

std::string symbolOf(const Source::Line& line, const Source& list) {
    if (line.words.size() < 2) {
        list.fail(line.number, "expected: sprite icon [style] [colour]");
    }
    const Style* style = &STYLES.front();
    std::string_view color;
    // Style and colour may come in either order, and the last of each wins.
    for (const std::string& word : std::span(line.words).subspan(2)) {
        if (word.starts_with('$') || word.starts_with('#')) {
            color = word;
            continue;
        }
        style = std::find_if(STYLES.begin(), STYLES.end(), [&](const Style& known) { return known.name == word; });
        if (style == STYLES.end()) {
            list.fail(line.number, "there is no style \"" + word + "\"; use plain, round, accent or info");
        }
    }
    // Centres the icon: a side of 48 leaves (96 - 48) / 2 = 24 on each edge.
    const int inset = (SPRITE_SIDE - style->iconSide) / 2;
    return fmt::format(R"(<symbol id="{}">{}<icon name="{}" x="{}" y="{}" size="{}" fill="{}"/></symbol>)",
                       line.words[0], style->backdrop, line.words[1], inset, inset, style->iconSide,
                       color.empty() ? style->color : color);
}

} // namespace

Source iconListAsSvg(const Source& list) {
    Source svg{list.path, fmt::format(R"(<svg width="{0}" height="{0}">)", SPRITE_SIDE)};
    int number = 1;
    for (const Source::Line& line : list.lines()) {
        svg.text.append(static_cast<size_t>(line.number - number), '\n').append(symbolOf(line, list));
        number = line.number;
    }
    svg.text += "</svg>";
    return svg;
}

} // namespace quellan::bake::sprites
