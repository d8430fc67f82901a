#pragma once

#include "system/basic/Singleton.h"
#include "system/gfx/RenderObject.h"

namespace quellan {

/// The place of free particles among the map's layers. Nothing is put there at present.
class ParticleContainer : public RenderObject, public Singleton<ParticleContainer> {};

} // namespace quellan
