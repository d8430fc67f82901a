/*
 * Builds the globe's mesh from the model data that the LoadingManager supplies.
 */
#include "screens/loading/VeskMesh.h"

#include "system/gfx/mesh/MeshData.h"
#include "system/gfx/mesh/MeshRenderer.h"
#include "system/load/LoadingManager.h"

namespace quellan {

VeskMesh::VeskMesh() : Mesh3D(LoadingManager::instance().getMeshData("mesh/vesk.3do")) {}

} // namespace quellan
