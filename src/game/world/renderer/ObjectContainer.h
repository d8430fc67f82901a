#pragma once

#include "system/basic/Singleton.h"
#include "system/gfx/RenderObject.h"

namespace quellan {

/// The layer of the shown entities' meshes. It draws only while the terrain is shown.
class ObjectContainer : public RenderObject, public Singleton<ObjectContainer> {
public:
    void render() override;
};

} // namespace quellan
