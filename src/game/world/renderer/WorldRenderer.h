#pragma once

#include "game/world/renderer/SceneRenderer.h"
#include "system/basic/Singleton.h"

namespace quellan {

/// The map's scene. Once the map has been read, its children are the world's layers and its camera is the world's.
class WorldRenderer : public SceneRenderer, public Singleton<WorldRenderer> {};

} // namespace quellan
