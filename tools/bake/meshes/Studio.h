#pragma once

#include "bake/meshes/Model.h"
#include "bake/meshes/SurfaceSheet.h"

namespace quellan::bake {

/// Takes pictures of models without a GPU: from the front left and above, with shadows, on a transparent ground.
class Studio {
public:
    explicit Studio(const SurfaceSheet& sheet);

    /// The model fills a square of `side` pixels.
    Image portray(const Model& model, int side) const;

private:
    Image mColors;
    Image mMaterials;
};

} // namespace quellan::bake
