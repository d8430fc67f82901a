// Builds the models of assets/meshes, their textures and their icons (docs/making-meshes.md).

#include <filesystem>
#include <string>
#include <vector>

#include "bake/frame/Parallel.h"
#include "bake/meshes/Landscapes.h"
#include "bake/meshes/ModelShop.h"
#include "bake/meshes/Studio.h"
#include "bake/toolbox/Atlas.h"

namespace quellan::bake::meshes {

namespace {

constexpr const char* FOLDER = "meshes";
constexpr const char* SURFACES = "meshes/surfaces.txt";

constexpr const char* COLOR_SHEET = "mesh/texture/mod.atf";
constexpr const char* NORMAL_SHEET = "mesh/normal/mod.atf";
constexpr const char* MATERIAL_SHEET = "mesh/texture/mod_material.atf";

/// The client textures the parts of one folder from three atlases, by regions named after their files.
struct AtlasGroup {
    // Compared with the start of a model's path. The closing slash keeps out folders whose names
    // merely begin alike.
    const char* folder;
    // This and the next two are atlas names; writeAtlas puts the folder before them and the
    // extension after.
    const char* color;
    const char* normal;
    const char* material;
};
constexpr AtlasGroup ATLAS_GROUPS[] = {
    {"mesh/colony/", "compress/colony_color", "normal/colony", "compress/colony_material"},
    {"mesh/factory/", "compress/factory", "normal/factory", "compress/factory_material"},
    {"mesh/habitat/", "compress/habitat", "normal/habitat", "compress/habitat_material"}};

constexpr const char* ICON_ATLAS = "spritesheets/ui/models.atlas";
constexpr int ICON_SIDE = 196;
constexpr int ICON_BORDER = 4;
constexpr int ICON_MIP_LEVELS = 3;

void writeModels(const Workbench& bench, const ModelShop& shop) {
    const MeshMaterial material{0.64, 0.48, 0.12, 16, COLOR_SHEET, NORMAL_SHEET, MATERIAL_SHEET};
    for (const Model& model : shop.models()) {
        // Encoded once and written twice for embedded models, so the two copies cannot differ.
        const Bytes file = writeMeshFile(model.toFile(material));
        bench.write(model.path, file);
        if (model.embedded) {
            bench.write("embedded/" + model.path, file);
        }
    }
}

/// All parts share the whole sheet, so every region is the whole page, and that is the modules' own texture.
void writeAtlas(const Workbench& bench, const ModelShop& shop, const char* folder, const std::string& name,
                const char* sheet) {
    constexpr int SIDE = SurfaceSheet::SIDE;
    const std::filesystem::path path = "spritesheets/" + name + ".atlas";
    // The page is named relative to the atlas's own folder. For compress/colony_color,
    // mesh/texture/mod.atf becomes ../../mesh/texture/mod.png.
    const auto page = std::filesystem::path(sheet).lexically_relative(path.parent_path()).replace_extension(".png");
    AtlasFile atlas{page, SIDE, SIDE, {}};
    for (const Model& model : shop.models()) {
        if (model.path.starts_with(folder)) {
            // Only the file's stem names the region, so models below one folder need different
            // stems, even in different subfolders.
            atlas.regions.push_back({std::filesystem::path(model.path).stem(), 0, 0, SIDE, SIDE, SIDE, SIDE});
        }
    }
    bench.write(path, writeAtlasFile(atlas));
}

void writeTextures(const Workbench& bench, const ModelShop& shop, const SurfaceSheet& sheet) {
    // Not compressed: blocks would tint the greys. The two sheets that hold no colours do with half the pixels.
    const TextureOptions full{TextureFormat::BGRA, Alpha::Data, SurfaceSheet::MIP_LEVELS};
    // Halving the sheet already takes away its largest level, so one level fewer ends at the same
    // smallest size as the colour sheet.
    const TextureOptions half{TextureFormat::BGRA, Alpha::Data, SurfaceSheet::MIP_LEVELS - 1};
    bench.write(COLOR_SHEET, encodeTexture(sheet.paintColors(), full));
    bench.write(NORMAL_SHEET, encodeTexture(sheet.paintNormals().halved(), half));
    bench.write(MATERIAL_SHEET, encodeTexture(sheet.paintMaterials().halved(), half));
    // The groups differ only in their region names: all their atlases point to the three sheets
    // written above.
    for (const AtlasGroup& group : ATLAS_GROUPS) {
        writeAtlas(bench, shop, group.folder, group.color, COLOR_SHEET);
        writeAtlas(bench, shop, group.folder, group.normal, NORMAL_SHEET);
        writeAtlas(bench, shop, group.folder, group.material, MATERIAL_SHEET);
    }
}

void writeIcons(const Workbench& bench, const ModelShop& shop, const SurfaceSheet& sheet) {
    // These point into the shop's own models, which have to stay in place until the icons are
    // drawn.
    std::vector<const Model*> sitters;
    for (const Model& model : shop.models()) {
        if (!model.icon.empty()) {
            sitters.push_back(&model);
        }
    }
    const Studio studio(sheet);
    // Sized in advance, so that each parallel call fills only its own slot and needs no lock. It
    // also keeps the icons in the order of the models, whichever is finished first.
    std::vector<Sprite> icons(sitters.size());
    parallelFor(static_cast<int>(sitters.size()), [&](int i) {
        icons[i] = {sitters[i]->icon, studio.portray(*sitters[i], ICON_SIDE)};
    });

    Atlas atlas = Atlas::pack(icons, ICON_BORDER);
    atlas.write(bench, ICON_ATLAS, {TextureFormat::BGRA, Alpha::Opacity, ICON_MIP_LEVELS});
    // The low set reuses the packing and replaces only the page, so the full atlas has to be
    // written before this. The smaller page again gets one mip level fewer.
    atlas.page = atlas.page.halved();
    atlas.write(bench, std::string("low/") + ICON_ATLAS, {TextureFormat::BGRA, Alpha::Opacity, ICON_MIP_LEVELS - 1});
}

void bakeModels(const Workbench& bench) {
    // Comes first, because the shop needs the sheet to build its models, and the textures and
    // icons are then painted from the same one.
    const SurfaceSheet sheet(bench.read(SURFACES));
    const ModelShop shop(bench.readAll(FOLDER, ".mesh"), sheet);
    writeModels(bench, shop);
    writeTextures(bench, shop, sheet);
    writeIcons(bench, shop, sheet);
}

} // namespace

// Only the models job names a source folder, the one from which bakeModels reads the meshes and
// the surfaces. The other two pass an empty list.
void addJobs(JobList& jobs) {
    const std::vector<std::string> fileFormat{"src/system/gfx/mesh/MeshFile.cpp"};
    jobs.add({"models", {FOLDER}, bakeModels, fileFormat});
    jobs.add({"planet", {}, bakePlanet, fileFormat});
    jobs.add({"habitat outside", {}, bakeHabitatOutside, fileFormat});
}

} // namespace quellan::bake::meshes
