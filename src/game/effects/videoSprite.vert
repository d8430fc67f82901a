#include "game/effects/camera.glsl"

layout(location = 0) in vec2 corner;

layout(register = 4) uniform mat4 transform;
layout(register = 8) uniform float scale;

out vec2 uv;

void main() {
    gl_Position = (vec4(corner * scale, 0.0, 1.0) * transform) * viewProjection;
    uv = vec2(corner.x, -corner.y) * 0.5 + 0.5;
}
