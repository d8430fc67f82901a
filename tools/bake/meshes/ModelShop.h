#pragma once

#include <deque>
#include <map>
#include <optional>
#include <string>
#include <vector>

#include "bake/meshes/Model.h"
#include "bake/meshes/Solid.h"
#include "bake/meshes/Statement.h"
#include "bake/meshes/SurfaceSheet.h"

namespace quellan::bake {

/// Builds all the models that a set of recipes describes (docs/making-meshes.md). A model may use those of any recipe.
class ModelShop {
public:
    ModelShop(const std::vector<Source>& recipes, const SurfaceSheet& sheet);
    ModelShop(const ModelShop&) = delete;

    /// Those that have a file.
    const std::deque<Model>& models() const { return mModels; }

private:
    /// A model as other models use it: before it is fitted to its file.
    struct Draft {
        Solid solid;
        std::vector<Model::Part> parts;
    };

    struct Recipe {
        Statement heading;
        std::vector<Statement> lines;
        bool begun = false;
        std::optional<Draft> draft;
        const Model* model = nullptr;
    };

    void read(const Source& source);
    /// Builds the recipe on first use.
    const Recipe& require(const std::string& name, const Statement& user);
    Draft draft(const Recipe& recipe, int level);
    void addShape(Draft& draft, const Statement& line) const;
    void addCopy(Draft& draft, const Statement& line);
    void addPart(Draft& draft, const Statement& line);
    void swapSurfaces(Solid& solid, const Statement& line) const;
    const Model& finish(const Statement& heading, Draft draft, const std::string& path);

    const SurfaceSheet& mSheet;
    std::map<std::string, Recipe> mRecipes;
    std::deque<Model> mModels;
};

} // namespace quellan::bake
