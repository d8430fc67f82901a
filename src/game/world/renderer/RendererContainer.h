#pragma once

#include "system/basic/Singleton.h"
#include "system/gfx/RenderObject.h"

namespace quellan {

/// The layer of the effects that entities own: fireworks and dust trails. An effect leaves by being disposed.
class RendererContainer : public RenderObject, public Singleton<RendererContainer> {};

} // namespace quellan
