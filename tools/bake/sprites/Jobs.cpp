// Packs the drawings and icon lists below assets/sprites into the atlases of the user interface.

#include <fmt/core.h>

#include <algorithm>
#include <array>
#include <map>
#include <string>
#include <utility>
#include <vector>

#include "bake/frame/BakeError.h"
#include "bake/frame/Parallel.h"
#include "bake/sprites/IconList.h"
#include "bake/toolbox/Atlas.h"
#include "bake/toolbox/Svg.h"

namespace quellan::bake::sprites {

namespace {

/// The folders that make an atlas of their own. All other sprites go into the library's.
constexpr std::array OWN_SHEETS{"avatars", "gameoverlay", "guild", "loading"};
constexpr const char* LIBRARY_SHEET = "library";
/// How far a sheet's sprites are drawn reduced: as many mip levels as the border keeps neighbours apart.
struct Reduction {
    int border;
    int mipLevels;
};
constexpr Reduction ICONS{4, 3};
/// Mostly margin, with nothing that is nine-sliced, and drawn at all sizes down to a small mark in a row.
constexpr std::array FIGURE_SHEETS{"avatars", "guild", "loading"};
constexpr Reduction FIGURES{8, 4};

std::string sheetOf(const std::string& file) {
    for (const char* sheet : OWN_SHEETS) {
        if (file.starts_with(fmt::format("sprites/{}/", sheet))) {
            return sheet;
        }
    }
    return LIBRARY_SHEET;
}

std::vector<Drawing> readDrawings(const Workbench& bench, const std::vector<std::string>& files) {
    const SvgReader reader(bench);
    std::vector<Drawing> drawings;
    std::map<std::string, std::string> origins;
    for (const std::string& file : files) {
        const Source source = bench.read(file);
        for (Drawing& drawing : reader.read(file.ends_with(".icons") ? iconListAsSvg(source) : source)) {
            const auto [origin, isNew] =
                origins.emplace(drawing.name, fmt::format("{}:{}", drawing.file, drawing.line));
            if (!isNew) {
                throw BakeError(drawing.file, drawing.line, drawing.name + " is already drawn at " + origin->second);
            }
            drawings.push_back(std::move(drawing));
        }
    }
    return drawings;
}

void bakeSheet(const Workbench& bench, const std::string& sheet, const std::vector<std::string>& files) {
    const std::vector<Drawing> drawings = readDrawings(bench, files);
    std::vector<Sprite> sprites(drawings.size());
    parallelFor(static_cast<int>(drawings.size()), [&](int i) {
        sprites[i] = {drawings[i].name, drawings[i].render()};
    });

    // Not compressed: blocks would show on flat colours and fine lines.
    const std::string path = "spritesheets/ui/" + sheet + ".atlas";
    const bool figures = std::ranges::count(FIGURE_SHEETS, sheet) > 0;
    const auto [border, mipLevels] = figures ? FIGURES : ICONS;
    Atlas atlas = Atlas::pack(sprites, border, figures ? Margins::Trim : Margins::Keep);
    atlas.write(bench, path, {TextureFormat::BGRA, Alpha::Opacity, mipLevels});

    // Old devices get half the pixels under the same coordinates, which nine-slice rectangles rely on.
    atlas.page = atlas.page.halved();
    atlas.write(bench, "low/" + path, {TextureFormat::BGRA, Alpha::Opacity, mipLevels - 1});
}

} // namespace

void addJobs(JobList& jobs) {
    std::map<std::string, std::vector<std::string>> filesBySheet{{LIBRARY_SHEET, {}}};
    for (const char* sheet : OWN_SHEETS) {
        filesBySheet[sheet] = {};
    }
    for (const char* ending : {".svg", ".icons"}) {
        for (const std::string& file : jobs.find("sprites", ending)) {
            filesBySheet[sheetOf(file)].push_back(file);
        }
    }
    for (const auto& entry : filesBySheet) {
        jobs.add({"sprites " + entry.first, SvgReader::sources(entry.second),
                  [entry](Workbench& bench) { bakeSheet(bench, entry.first, entry.second); }});
    }
}

} // namespace quellan::bake::sprites
