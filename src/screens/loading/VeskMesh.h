#pragma once

#include "system/basic/Singleton.h"
#include "system/gfx/mesh/Mesh3D.h"
#include "system/load/LoadingManager.h"

namespace quellan {

/// The globe that the loading screen spins. It lasts until the application ends.
class VeskMesh : public Mesh3D, public Singleton<VeskMesh> {
public:
    VeskMesh() : Mesh3D(LoadingManager::instance().getMeshData("mesh/vesk.3do")) {}
};

} // namespace quellan
