/*
 * Turns recipes into finished models. The constructor first reads all sources and then requires
 * every recipe, so a recipe may use one that is defined later or elsewhere. Building goes through
 * require, which calls draft to run the lines, which in turn call require for the models they
 * name. A draft stays in the recipe's units for reuse, while finish triangulates a copy of it,
 * fits that to the file and stores it in mModels.
 */
#include "bake/meshes/ModelShop.h"

#include <fmt/core.h>

#include <algorithm>
#include <optional>
#include <stdexcept>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "bake/meshes/Shapes.h"
#include "bake/meshes/Triangles.h"
#include "support/Text.h"

namespace quellan::bake {

namespace {

void markRise(Solid& solid) {
    const auto [min, max] = solid.bounds();
    for (Face& face : solid.faces) {
        for (Corner& corner : face.corners) {
            const double height = (corner.position.y - min.y) / (max.y - min.y);
            // Surfaces that face up count as the top wherever they are. In a solid from y = 2 to y
            // = 6, a side corner at 3 gets 0.25, but one with an upright normal gets 1.
            corner.rise = std::max(height, corner.normal.y);
        }
    }
}

/// A file cannot hold a mirrored part. Parts are symmetric about x, so mirroring the part itself as well undoes it.
M3D unmirrored(const M3D& transform) {
    const auto axis = [&](const V3D& direction) { return transform.transformDirection(direction); };
    const bool mirrors = dot(cross(axis(V3D::X_AXIS), axis(V3D::Y_AXIS)), axis(V3D::Z_AXIS)) < 0;
    // The left factor applies first, so the part is mirrored before it is placed.
    return mirrors ? M3D::createScaleMatrix(-1, 1, 1) * transform : transform;
}

/// From the recipe's units into those of the file.
M3D readFit(const Statement& heading, const MeshBounds& bounds) {
    const V3D origin = heading.vector("origin", {});
    const double scale = 1 / heading.number("unit", 1);
    if (!heading.has("span")) {
        return M3D::createTranslationMatrix(-origin.x, -origin.y, -origin.z) *
               M3D::createScaleMatrix(scale, scale, scale);
    }
    const auto span = heading.numbers("span", {0, 0});
    const double fit = (span[1] - span[0]) / (bounds.max.z - bounds.min.z);
    // Scales evenly and moves along z alone. A model from z = -2 to 6 with a span of 0 to 4 gets a
    // fit of 0.5 and a shift of 1, which puts its ends at 0 and 4.
    return M3D::createScaleMatrix(fit, fit, fit) * M3D::createTranslationMatrix(0, 0, span[1] - bounds.max.z * fit);
}

} // namespace

ModelShop::ModelShop(const std::vector<Source>& recipes, const SurfaceSheet& sheet) : mSheet(sheet) {
    for (const Source& source : recipes) {
        read(source);
    }
    for (const auto& [name, recipe] : mRecipes) {
        require(name, recipe.heading);
    }
    mRecipes.clear();
}

void ModelShop::read(const Source& source) {
    std::optional<Statement> defaults;
    Recipe* current = nullptr;
    for (const Source::Line& words : source.lines()) {
        Statement line(source, words);
        if (line.word(0) == "defaults") {
            defaults = line;
        } else if (line.word(0) == "model") {
            if (defaults) {
                // Defaults reach only the models below them in the same source, and must be merged
                // before the recipe copies the line.
                line.inherit(*defaults);
            }
            const auto [entry, isNew] = mRecipes.emplace(line.word(1), Recipe{line});
            if (!isNew) {
                line.fail(line.word(1) + " is already defined");
            }
            current = &entry->second;
        } else if (current) {
            current->lines.push_back(line);
        } else {
            line.fail("a recipe starts with a model");
        }
    }
}

const ModelShop::Recipe& ModelShop::require(const std::string& name, const Statement& user) {
    if (!mRecipes.contains(name)) {
        user.fail("there is no model " + name);
    }
    Recipe& recipe = mRecipes.at(name);
    if (recipe.draft) {
        return recipe;
    }
    // Begun but still without a draft means that the request came from its own building, as when a
    // uses b and b uses a.
    if (std::exchange(recipe.begun, true)) {
        user.fail(name + " is made of itself");
    }

    const Statement& heading = recipe.heading;
    const std::string stem = heading.text("folder") + "/" + heading.text("file", name);
    const int levels = heading.count("levels", 1, 1);
    for (int level = 1; level <= levels; ++level) {
        // Each level replaces the draft and the model of the one before, so other recipes get the
        // highest level.
        recipe.draft = draft(recipe, level);
        if (heading.has("folder")) {
            const std::string number = levels > 1 ? fmt::format("{:03}", level) : "";
            // Passes a copy of the draft, because finish moves its parts out. With 3 levels, a
            // stem of mesh/mill gives mesh/mill001.3do to mesh/mill003.3do; a single level gets no
            // number.
            recipe.model = &finish(heading, *recipe.draft, stem + number + ".3do");
        }
    }
    heading.rejectUnusedOptions();
    return recipe;
}

ModelShop::Draft ModelShop::draft(const Recipe& recipe, int level) {
    Draft result;
    for (const Statement& line : recipe.lines) {
        // A missing bound defaults to the current level and so excludes nothing.
        if (level < line.number("from", level) || level > line.number("until", level)) {
            continue;
        }
        if (line.word(0) == "use") {
            addCopy(result, line);
        } else if (line.word(0) == "attach") {
            addPart(result, line);
        } else {
            addShape(result, line);
        }
        line.rejectUnusedOptions();
    }
    swapSurfaces(result.solid, recipe.heading);
    return result;
}

void ModelShop::addShape(Draft& draft, const Statement& line) const {
    Solid shape = readShape(line);
    if (!mSheet.has(line.word(1))) {
        line.fail("there is no surface " + line.word(1));
    }
    for (Face& face : shape.faces) {
        face.surface = line.word(1);
    }
    for (const M3D& placement : readPlacements(line)) {
        Solid placed = shape.transformed(placement);
        // Follows the placement, since turning a shape changes which end is up.
        markRise(placed);
        draft.solid.add(placed);
    }
}

void ModelShop::addCopy(Draft& draft, const Statement& line) {
    // A copy, so that swapping surfaces leaves the other recipe's draft as it was.
    Draft copy = *require(line.word(1), line).draft;
    swapSurfaces(copy.solid, line);
    for (const M3D& placement : readPlacements(line)) {
        draft.solid.add(copy.solid.transformed(placement));
        for (const Model::Part& part : copy.parts) {
            // The placement may mirror a part that was upright in its own recipe, so this is
            // checked again.
            draft.parts.push_back({part.model, unmirrored(part.transform * placement)});
        }
    }
}

void ModelShop::addPart(Draft& draft, const Statement& line) {
    const Model* part = require(line.word(1), line).model;
    // A recipe without a folder has no model to point to. Parts of parts are refused because
    // Model::pieces goes only one level deep.
    if (!part || !part->parts.empty()) {
        line.fail("only a model with a file and without parts can be attached");
    }
    if (contains(line.text("scale"), ",")) {
        line.fail("an attached part cannot be stretched");
    }
    for (const M3D& placement : readPlacements(line)) {
        draft.parts.push_back({part, unmirrored(placement)});
    }
}

void ModelShop::swapSurfaces(Solid& solid, const Statement& line) const {
    if (!line.has("swap")) {
        return;
    }
    const std::string list = line.text("swap");
    // Pairs apply in turn, so a:b,b:c changes a into c. The names are views into list, which must
    // outlive the loop.
    for (const std::string_view pair : split(list, ",")) {
        const auto names = split(pair, ":");
        if (names.size() != 2 || !mSheet.has(std::string(names[0])) || !mSheet.has(std::string(names[1]))) {
            line.fail("swap takes pairs of surfaces, such as accent:blue");
        }
        for (Face& face : solid.faces) {
            if (face.surface == names[0]) {
                face.surface = names[1];
            }
        }
    }
}

const Model& ModelShop::finish(const Statement& heading, Draft draft, const std::string& path) {
    Model model{path, heading.text("embedded") == "yes", heading.text("icon")};
    model.tint = heading.color(heading.text("tint", "#FFFFFF"));
    model.parts = std::move(draft.parts);
    try {
        model.geometry = triangulate(draft.solid, mSheet, heading.number("grain", 1));
    } catch (const std::length_error& error) {
        heading.fail(error.what());
    }

    // Measured before anything is moved, and after the parts are in, so a span includes them. The
    // parts then get the same fit as the vertices.
    const M3D fit = readFit(heading, model.bounds());
    for (MeshVertex& vertex : model.geometry.vertices) {
        vertex.position = Float3::from(fit.transformPoint(vertex.position.toV3D()));
    }
    for (Model::Part& part : model.parts) {
        part.transform *= fit;
    }
    // Parts keep pointers to these models, which a deque leaves valid as it grows; a vector would
    // not.
    return mModels.emplace_back(std::move(model));
}

} // namespace quellan::bake
