#pragma once

#include "game/controller/CameraController.h"

namespace quellan {

/// The rig of the planet's map. It eases twice as fast as the others, since its ways are longer.
class MapCameraController final : public CameraController {
public:
    using CameraController::CameraController;

    void update() override {
        CameraController::update();
        CameraController::update();
    }
};

} // namespace quellan
