// Renders the two bitmap fonts onto their shared texture, and describes them in the BMFont XML form.

#include <fmt/core.h>

#include <array>
#include <optional>
#include <stdexcept>
#include <string>
#include <utility>
#include <vector>

#include "bake/fonts/Typeface.h"
#include "bake/toolbox/Encoding.h"
#include "bake/toolbox/Packing.h"
#include "bake/toolbox/Svg.h"

namespace quellan::bake::fonts {

namespace {

constexpr const char* PLAY = "/usr/share/fonts/truetype/play/Play-Regular.ttf";
constexpr const char* JURA = "/usr/share/fonts/opentype/jura/Jura-Bold.otf";
/// Drawn in the box of a capital letter: its bottom edge is `SIGN_DESCENT` below the baseline.
constexpr const char* MONEY_SIGN = "fonts/money.svg";
constexpr char32_t MONEY_CODE = '~';
constexpr int SIGN_DESCENT = 8;

constexpr int SIZE = 64;
constexpr int LINE_HEIGHT = 76;
/// From the line's top. Capitals are centred in the line, so that labels sit well on buttons.
constexpr int BASELINE = 59;

constexpr Extent TEXTURE{2048, 1024};
constexpr int MIP_LEVELS = 4;
/// Empty texels that belong to each glyph's quad, so that filtering does not cut its edge.
constexpr int FRINGE = 3;
/// Further empty texels around the quad.
constexpr int GAP = 3;

struct Font {
    const char* description;
    const char* file;
    int emPixels;
    double weight;
    /// Its part of the texture. The client adds `left` to the described positions.
    int left;
    int top;
};

constexpr std::array FONTS{
    Font{"xml/aeromatic_font.xml", PLAY, 64, 0.6, 0, 0},
    Font{"xml/mons_font.xml", JURA, 66, 1.0, 284, TEXTURE.height / 2},
};

/// Western and central European letters, and the marks of running text.
std::u32string characters() {
    std::u32string codes = U"ĀāĂăĄąĆćČčĎďĘęĚěĞğİıŁłŃńŇňŐőŒœŘřŚśŞşŠšŤťŮůŰűŸŹźŻżŽž–—‘’‚“”„•…‹›€−∞";
    for (char32_t code = ' '; code <= U'ÿ'; ++code) {
        if (code < MONEY_CODE || code >= U'\u00A0') {
            codes += code;
        }
    }
    return codes;
}

std::vector<Glyph> glyphsOf(const Font& font, const Workbench& bench) {
    const Typeface face(bench.read(font.file), font.emPixels, font.weight);
    std::vector<Glyph> glyphs;
    for (const char32_t code : characters()) {
        if (std::optional<Glyph> glyph = face.glyph(code)) {
            glyphs.push_back(std::move(*glyph));
        }
    }
    const Image sign = SvgReader(bench).read(bench.read(MONEY_SIGN)).front().render();
    glyphs.push_back({MONEY_CODE, sign, 0, sign.height() - SIGN_DESCENT, static_cast<double>(sign.width())});
    return glyphs;
}

std::string describe(const Glyph& glyph, BoxPlace quad) {
    return fmt::format(
        R"(    <char id="{}" x="{}" y="{}" width="{}" height="{}" xoffset="{}" yoffset="{}" xadvance="{:.2f}"/>)"
        "\n",
        static_cast<int>(glyph.code), quad.x, quad.y, glyph.image.width() + 2 * FRINGE,
        glyph.image.height() + 2 * FRINGE, glyph.left - FRINGE, BASELINE - glyph.top - FRINGE, glyph.advance);
}

void bakeFont(const Font& font, const Workbench& bench, Image& texture) {
    constexpr int MARGIN = FRINGE + GAP;
    const std::vector<Glyph> glyphs = glyphsOf(font, bench);
    std::vector<Extent> cells;
    cells.reserve(glyphs.size());
    for (const Glyph& glyph : glyphs) {
        cells.push_back({glyph.image.width() + 2 * MARGIN, glyph.image.height() + 2 * MARGIN});
    }
    const auto corners = packBoxes(cells, {TEXTURE.width - font.left, TEXTURE.height / 2});
    if (!corners) {
        throw std::runtime_error(fmt::format("the glyphs of {} do not fit the font texture", font.file));
    }

    std::string chars;
    for (size_t i = 0; i < glyphs.size(); ++i) {
        const BoxPlace cell{(*corners)[i].x, (*corners)[i].y + font.top};
        texture.paste(glyphs[i].image, font.left + cell.x + MARGIN, cell.y + MARGIN);
        chars += describe(glyphs[i], {cell.x + GAP, cell.y + GAP});
    }
    bench.write(font.description,
                fmt::format(R"(<?xml version="1.0"?>
<font>
  <info size="{}" unicode="1"/>
  <common lineHeight="{}" base="{}" scaleW="{}" scaleH="{}" pages="1"/>
  <pages><page id="0" file="font.atf"/></pages>
  <chars count="{}">
{}  </chars>
  <kernings count="0"/>
</font>
)",
                            SIZE, LINE_HEIGHT, BASELINE, TEXTURE.width, TEXTURE.height, glyphs.size(), chars));
}

void bakeFonts(Workbench& bench) {
    Image texture(TEXTURE.width, TEXTURE.height, Color::grey(1, 0));
    for (const Font& font : FONTS) {
        bakeFont(font, bench, texture);
    }
    bench.write("font/font.atf", encodeTexture(texture, {TextureFormat::BGRA, Alpha::Opacity, MIP_LEVELS}));
    // Open text fields and system messages are drawn from the outlines.
    bench.write("embedded/Play-Regular.ttf", bench.read(PLAY).text);
}

} // namespace

void addJobs(JobList& jobs) {
    jobs.add({"fonts", SvgReader::sources({"fonts", PLAY, JURA}), bakeFonts});
}

} // namespace quellan::bake::fonts
