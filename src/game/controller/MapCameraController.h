#pragma once

#include "game/controller/CameraController.h"

namespace quellan {

/// The rig of the planet's map.
class MapCameraController final : public CameraController {
public:
    using CameraController::CameraController;
};

} // namespace quellan
