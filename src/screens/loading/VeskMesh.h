#pragma once

#include "system/basic/Singleton.h"
#include "system/gfx/mesh/Mesh3D.h"

namespace quellan {

/// The globe that the loading screen spins. It lasts until the application ends.
class VeskMesh : public Mesh3D, public Singleton<VeskMesh> {
public:
    VeskMesh();
};

} // namespace quellan
