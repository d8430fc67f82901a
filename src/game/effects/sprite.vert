#include "game/effects/camera.glsl"

layout(location = 0) in vec2 corner;

layout(register = 4) uniform mat4 transform;
layout(register = 8) uniform float scale;
layout(register = 9) uniform float repeats;
layout(register = 10) uniform vec4 color;

out vec2 uv;
out vec4 tint;

void main() {
    gl_Position = (vec4(corner.x * scale, 0.0, corner.y * scale, 1.0) * transform) * viewProjection;
    uv = vec2(corner.x, -corner.y) * repeats * 0.5 + 0.5;
    tint = color;
}
