// The mesh recipes: their language, and the game's own models. With QUELLAN_PICTURES=1, contact sheets are saved.

#include <fmt/core.h>
#include <gtest/gtest.h>

#include <cstdlib>
#include <filesystem>
#include <map>
#include <set>
#include <string>
#include <utility>
#include <vector>

#include "bake/Folders.h"
#include "bake/frame/BakeError.h"
#include "bake/meshes/ModelShop.h"
#include "bake/meshes/Studio.h"
#include "platform/Picture.h"
#include "support/Embedded.h"
#include "support/Text.h"

namespace quellan::test {
namespace {

using namespace bake;

// The path stays relative to the assets folder, while the text is read from the project's sources.
Source asset(const std::string& path) {
    return {path, readWholeFile(projectFolder() / "assets" / path)};
}

// Read once, at the first call, and shared by all tests after that.
const SurfaceSheet& surfaces() {
    static const SurfaceSheet SHEET(asset("meshes/surfaces.txt"));
    return SHEET;
}

MeshFile bakedMesh(const std::string& path) {
    const std::string file = readWholeFile(bakedFolder() / path);
    return readMeshFile({reinterpret_cast<const uint8_t*>(file.data()), file.size()});
}

TEST(MeshRecipes, AFaultIsBlamedOnItsLine) {
    // Each line is tried inside a model called a, which is why "use a" makes a model of itself and
    // "model a" defines it twice.
    const std::pair<const char*, const char*> cases[] = {
        {"cube white 0,0,0 1,1,1", "no shape cube"},
        {"box ivory 0,0,0 1,1,1", "no surface ivory"},
        {"box white 0,0 1,1,1", "too few numbers"},
        {"box white 0,0,0 1,1,x", "not a list of numbers"},
        {"box white 0,0,0", "too short"},
        {"box white 0,0,0 1,1,1 trun=90", "no option trun"},
        {"box white 0,0,0 1,0,1", "empty"},
        {"tube white 1 0,0,0 0,0,0", "empty"},
        {"cyl white 0,0,0 1,1 sides=2", "whole number"},
        {"use b 0,0,0", "no model b"},
        {"use a 0,0,0", "made of itself"},
        {"model a", "already defined"},
    };
    for (const auto& [line, message] : cases) {
        try {
            const ModelShop shop({{"bad.mesh", std::string("model a\n\n") + line}}, surfaces());
            ADD_FAILURE() << line;
        } catch (const BakeError& error) {
            EXPECT_TRUE(contains(error.what(), "bad.mesh:3") && contains(error.what(), message)) << error.what();
        }
    }
}

TEST(MeshRecipes, TheClientPlacesAPartWhereTheRecipeDoes) {
    const ModelShop shop({{"a.mesh", R"(defaults folder=mesh
        model part
        box white 0,0,0 1,2,3
        model whole
        attach part 1,2,3 roll=20 pitch=-35 turn=10 scale=2 mirror=xz
        attach part 4,0,1 pitch=30 ring=4)"}},
                         surfaces());
    const Model& whole = shop.models().back();
    const MeshFile file = whole.toFile({});
    // Mirroring in x and z gives 2 * 2 = 4 copies and the ring another 4.
    ASSERT_EQ(file.attachments.children.size(), 8u);
    for (size_t i = 0; i < whole.parts.size(); ++i) {
        const MeshAttachment& node = file.attachments.children[i];
        // Three different coordinates, none of them zero, so that a swapped axis or a missed
        // mirroring moves the point.
        const V3D point{0.3, 0.5, 0.7};
        // The file keeps scale apart from placement, so the point is scaled first, whereas the
        // recipe's transform holds both. Parts and attachments have to come in the same order.
        EXPECT_LT(distance(node.placement().transformPoint(point * node.scale),
                           whole.parts[i].transform.transformPoint(point)),
                  1e-6);
    }
}

TEST(Meshes, FacesAreClockwiseAndPartsExist) {
    for (const std::string& path : listFiles(bakedFolder(), "mesh")) {
        if (!path.ends_with(".3do")) {
            continue;
        }
        const MeshFile mesh = bakedMesh(path);
        const auto& [vertices, indices] = mesh.geometry;
        size_t inward = 0;
        for (size_t i = 0; i < indices.size(); i += 3) {
            const auto at = [&](int corner) { return vertices[indices[i + corner]].position.toV3D(); };
            const MeshVertex& first = vertices[indices[i]];
            // Lamps are lit as if they faced up.
            const bool isLamp = first.normal.toV3D() == V3D::Y_AXIS && first.tangent.toV3D() == V3D::X_AXIS;
            // A face counts as inward when the cross product of its edges points against the
            // stored normal. Corners 0,0,0, 1,0,0 and 0,1,0 give 0,0,1, which agrees with a normal
            // of 0,0,1. The margin lets faces without area pass, and negating the comparison
            // counts a result that is not a number as wrong.
            inward += !isLamp && !(dot(cross(at(1) - at(0), at(2) - at(0)), first.normal.toV3D()) > -1e-6);
        }
        EXPECT_EQ(inward, 0u) << path;
        // A mesh may consist of nothing but parts, but it can't lack both faces and parts.
        EXPECT_FALSE(indices.empty() && mesh.attachments.children.empty()) << path;
        for (const MeshAttachment& part : mesh.attachments.children) {
            // A transporter is merged as it loads, so its parts have to be at hand already.
            EXPECT_TRUE(path.starts_with("mesh/t") ? embeddedFile(part.file).has_value()
                                                   : std::filesystem::exists(bakedFolder() / part.file))
                << part.file;
        }
    }
}

TEST(Meshes, EveryKindAndLevelHasItsOwn) {
    struct Series {
        const char* path;
        int first, last;
    };
    // Holds the whole contents of the files across all series, so a copy is found even between two
    // kinds.
    std::set<std::string> seen;
    for (const auto& [path, first, last] : {Series{"mesh/f{:02}.3do", 0, 41},
                                            {"mesh/colony{:03}.3do", 1, 51},
                                            {"mesh/t{:02}.3do", 1, 33},
                                            {"mesh/t{}.3do", 101, 108},
                                            {"mesh/h{:02}.3do", 1, 13}}) {
        for (int number = first; number <= last; ++number) {
            const std::string file = fmt::format(fmt::runtime(path), number);
            EXPECT_TRUE(seen.insert(readWholeFile(bakedFolder() / file)).second) << file << " is a copy";
        }
    }
}

TEST(Meshes, PicturesShowTheModels) {
    constexpr int COLUMNS = 7;
    // Any value will do, even "0". Without the variable the models are still drawn and checked,
    // only much smaller, and nothing is saved.
    const char* wanted = std::getenv("QUELLAN_PICTURES");
    const int side = wanted ? 280 : 24;
    std::vector<Source> recipes;
    for (const std::string& path : listFiles(projectFolder() / "assets", "meshes")) {
        if (path.ends_with(".mesh")) {
            recipes.push_back(asset(path));
        }
    }
    const ModelShop shop(recipes, surfaces());
    const Studio studio(surfaces());

    // One sheet for each series of files: "mesh/f01.3do" belongs to "f", and "mesh/mod/..." to "mod_parts".
    std::map<std::string, std::map<std::string, Image>> sheets;
    for (const Model& model : shop.models()) {
        // Cuts off the first folder: "mesh/f01.3do" becomes "f01.3do". The series then ends at the
        // first digit, dot or slash, which leaves "f".
        const std::string name = model.path.substr(model.path.find('/') + 1);
        const std::string series = name.substr(0, name.find_first_of("/.0123456789"));
        const Image& picture = sheets[series + (contains(name, "/") ? "_parts" : "")][name] =
            studio.portray(model, side);
        // A picture without any transparency means that the model fills its frame, and one equal
        // to a new image means that nothing was drawn.
        EXPECT_FALSE(picture.isOpaque() || picture.bytes() == Image(side, side).bytes()) << model.path;
    }
    if (!wanted) {
        return;
    }
    const std::filesystem::path folder = bakedFolder().parent_path() / "shots";
    std::filesystem::create_directories(folder);
    for (const auto& [series, pictures] : sheets) {
        // The number of rows is rounded up: 42 pictures take (42 + 6) / 7 = 6 rows, and 43 take 7.
        Image sheet(COLUMNS * side, (static_cast<int>(pictures.size()) + COLUMNS - 1) / COLUMNS * side);
        for (int place = 0; const auto& [name, picture] : pictures) {
            // Place 9 goes to column 9 % 7 = 2 of row 9 / 7 = 1, both counted from 0.
            sheet.paste(picture, place % COLUMNS * side, place / COLUMNS * side);
            ++place;
        }
        // Lays the sheet over a plain dark ground. The colour is made opaque before mixing, so its
        // own alpha decides only how much of it shows, and the saved picture has no transparent
        // spots.
        const Image shown = Image::generate(sheet.width(), sheet.height(), [&](double u, double v) {
            const Color color = sheet.sample(u, v);
            return mix(Color::hex(0x222933), color.withAlpha(1), color.a);
        });
        platform::writePng({shown.width(), shown.height(), shown.bytes()}, folder / ("meshes_" + series + ".png"));
    }
}

} // namespace
} // namespace quellan::test
