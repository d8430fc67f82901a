/*
 * Names the meshes and atlases that the game loads before the map, queues them and later joins the
 * two. addLoaders only fills the batch, and the caller starts it. bindTextures may run only after
 * that batch has finished, because it looks up the loaded meshes and atlases by the same paths.
 * haveAllAtlases can then tell whether the atlases came in. The tables at the top feed these
 * functions, so most changes to the assets are made there.
 */
#include "app/modes/MainAssets.h"

#include <fmt/core.h>

#include <algorithm>
#include <iterator>
#include <string>
#include <vector>

#include "support/Embedded.h"
#include "system/gfx/mesh/MeshData.h"
#include "system/gfx/texture/SpriteSheet.h"
#include "system/gfx/texture/SubTexture2D.h"
#include "system/load/BatchLoader.h"
#include "system/load/GFXLoader.h"
#include "system/load/LoadingManager.h"
#include "system/load/MeshLoader.h"
#include "system/load/SpriteSheetLoader.h"

namespace quellan::MainAssets {
namespace {

/// Meshes that are numbered from 1, and the atlases that hold a region named after each.
struct MeshGroup {
    std::string_view folder;
    // Begins the name of the mesh file and of its atlas regions alike, so the two have to be
    // numbered the same way.
    std::string_view prefix;
    int last;
    /// A number that has no mesh.
    int gap = 0;
    // The three atlases are set together or not at all. HABITAT_BUILDINGS has none and is
    // therefore kept out of allAtlases and bindTextures.
    std::string_view colorAtlas{};
    std::string_view materialAtlas{};
    std::string_view normalAtlas{};

    std::vector<std::string> names() const {
        std::vector<std::string> all;
        for (int number = 1; number <= last; ++number) {
            // Counting starts at 1, so the default gap of 0 leaves nothing out. HABITAT_SHELL runs
            // to 17 without 8, which gives 16 names.
            if (number != gap) {
                // Padded to two digits: with the prefix "fac", 3 becomes fac03 and 16 becomes
                // fac16.
                all.push_back(fmt::format("{}{:02}", prefix, number));
            }
        }
        return all;
    }
    // For COLONIES, c05 gives mesh/colony/c05.3do.
    std::string path(std::string_view name) const { return fmt::format("{}/{}.3do", folder, name); }
};

// Shares its prefix with HABITAT_SHELL, so only the folder tells mesh/h01.3do from
// mesh/habitat/h01.3do.
constexpr MeshGroup HABITAT_BUILDINGS{.folder = "mesh", .prefix = "h", .last = 12};
constexpr MeshGroup COLONIES{
    .folder = "mesh/colony",
    .prefix = "c",
    .last = 18,
    .colorAtlas = "spritesheets/compress/colony_color.atlas",
    .materialAtlas = "spritesheets/compress/colony_material.atlas",
    .normalAtlas = "spritesheets/normal/colony.atlas",
};
constexpr MeshGroup FACTORIES{
    .folder = "mesh/factory",
    .prefix = "fac",
    .last = 16,
    .colorAtlas = "spritesheets/compress/factory.atlas",
    .materialAtlas = "spritesheets/compress/factory_material.atlas",
    .normalAtlas = "spritesheets/normal/factory.atlas",
};
constexpr MeshGroup HABITAT_SHELL{
    .folder = "mesh/habitat",
    .prefix = "h",
    .last = 17,
    .gap = 8,
    .colorAtlas = "spritesheets/compress/habitat.atlas",
    .materialAtlas = "spritesheets/compress/habitat_material.atlas",
    .normalAtlas = "spritesheets/normal/habitat.atlas",
};

/// What transporters are put together from.
constexpr std::string_view MODULES[] = {
    "mod_body_bogen",        "mod_body_complexpanel",  "mod_body_dome",          "mod_body_leg",
    "mod_body_mudguard",     "mod_body_pillow",        "mod_body_ring",          "mod_body_roof",
    "mod_body_roundtop",     "mod_body_schraeg",       "mod_body_sidewall",      "mod_body_spine",
    "mod_body_square",       "mod_body_viertelring",   "mod_cockpit_breit",      "mod_cockpit_flach",
    "mod_cockpit_kanzel",    "mod_cockpit_manatee",    "mod_cockpit_round",      "mod_cockpit_small",
    "mod_cockpit_square",    "mod_cockpit_thin",       "mod_container_bigbox",   "mod_container_box",
    "mod_container_cigar",   "mod_container_six",      "mod_container_standard", "mod_detail_axis",
    "mod_detail_box",        "mod_detail_bumper",      "mod_detail_door",        "mod_detail_goodlamp",
    "mod_detail_knob",       "mod_detail_lock",        "mod_detail_longlamp",    "mod_detail_luke",
    "mod_detail_pipe",       "mod_detail_radauf",      "mod_detail_secondknob",  "mod_detail_top",
    "mod_detail_vent",       "mod_ground_cube",        "mod_ground_flach",       "mod_ground_long",
    "mod_ground_stumpf",     "mod_hoverantrieb_flach", "mod_Hoverantrieb_gross", "mod_hoverantrieb_luftk",
    "mod_hoverantrieb_rund", "mod_rocket_flach",       "mod_rocket_side",        "mod_rocket_spitz",
    "mod_rocket_stumpf",     "mod_tire_chain",         "mod_tire_complex",       "mod_tire_jeep",
    "mod_tire_small",        "mod_wing_pointy",        "mod_wing_rectangle",     "mod_wing_triangle",
};

// Atlases that belong to no mesh group: they are loaded and checked, but not bound to a mesh here.
constexpr std::string_view MAP_ATLASES[] = {
    "spritesheets/compress/clouds01.atlas",        "spritesheets/compress/groundsprites01.atlas",
    "spritesheets/compress/groundsprites02.atlas", "spritesheets/compress/groundsprites03.atlas",
    "spritesheets/normal/groundnormals01.atlas",   "spritesheets/normal/groundnormals02.atlas",
    "spritesheets/normal/groundnormals03.atlas",   "spritesheets/ui/models.atlas",
};

// Eight map atlases and three for each of three groups make 17. Loading and checking both use this
// list, so an atlas added to it gets both.
std::vector<std::string_view> allAtlases() {
    std::vector<std::string_view> all(std::begin(MAP_ATLASES), std::end(MAP_ATLASES));
    for (const MeshGroup& group : {FACTORIES, HABITAT_SHELL, COLONIES}) {
        // The views refer to string literals, so they stay valid after the copied groups are gone.
        all.insert(all.end(), {group.colorAtlas, group.materialAtlas, group.normalAtlas});
    }
    return all;
}

/// A mesh that is not built into the client is fetched.
void addMesh(BatchLoader& batch, const std::string& path) {
    batch.addLoader(make<MeshLoader>(path, asBytes(embeddedFile(path).value_or(""))));
}

/// Null where the atlas failed to load, or lacks the region.
Ref<BaseTexture> region(std::string_view atlas, std::string_view name) {
    const Ref<SpriteSheet> sheet = LoadingManager::instance().getSpriteSheet(atlas);
    return sheet ? sheet->getTexture(name) : nullptr;
}

} // namespace

void addLoaders(BatchLoader& batch) {
    for (const MeshGroup& group : {HABITAT_BUILDINGS, COLONIES, FACTORIES, HABITAT_SHELL}) {
        for (const std::string& name : group.names()) {
            addMesh(batch, group.path(name));
        }
    }
    batch.addLoader(make<GFXLoader>("bitmap/ui_guild_colorpalette.png"));
    // This one loads alongside the batch: nothing has to wait for it.
    LoadingManager::instance().getMeshData("mesh/habitat_outside.3do");

    for (const std::string_view atlas : allAtlases()) {
        batch.addLoader(make<SpriteSheetLoader>(atlas));
    }
    // The names go into the path as they stand, so their spelling has to match the files,
    // including the capital in mod_Hoverantrieb_gross.
    for (const std::string_view name : MODULES) {
        addMesh(batch, fmt::format("mesh/mod/{}.3do", name));
    }
}

bool haveAllAtlases() {
    // One atlas without a sheet is enough for false, and the search stops there; the caller does
    // not learn which one it was.
    return std::ranges::all_of(allAtlases(), [](std::string_view atlas) {
        return LoadingManager::instance().getSpriteSheet(atlas) != nullptr;
    });
}

void bindTextures() {
    for (const MeshGroup& group : {COLONIES, FACTORIES, HABITAT_SHELL}) {
        for (const std::string& name : group.names()) {
            // One name serves twice: c05 leads to the mesh file and to the region c05 in each of
            // the group's three atlases.
            const Ref<MeshData> mesh = LoadingManager::instance().getMeshData(group.path(name));
            mesh->textureMatrix() = M3D{};
            // Each texture is looked up by itself, so a region missing from one atlas gives null
            // for that texture and leaves the other two in place.
            mesh->setTexColor(region(group.colorAtlas, name));
            mesh->setTexNormal(region(group.normalAtlas, name));
            mesh->setTexMaterial(region(group.materialAtlas, name));
        }
    }
}

} // namespace quellan::MainAssets
