#pragma once

#include "game/world/EraPass.h"

namespace quellan {

class Shader;

/// Streaks of rain that fall for ever, moved by the vertex shader alone.
class RainField : public EraPass {
protected:
    /// `place` draws where one streak starts: x and z in boxes, y from 0 to 1.
    void createStreaks(const Shader& vertexShader, V3D (*place)());
    void drawStreaks(double opacity);
};

} // namespace quellan
