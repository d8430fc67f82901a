#include "game/effects/camera.glsl"

layout(location = 0) in vec3 position;
layout(location = 1) in vec2 texCoord;
layout(location = 2) in vec2 offset;
layout(location = 3) in vec3 direction;

layout(register = 4) uniform vec3 eye;

const float SIZE_GAIN = 2.0;
const vec4 COLOR = vec4(0.8, 0.8, 1.0, 1.0);

out vec2 uv;
out vec4 tint;

void main() {
    // Full within 60 degrees of the direction, and gone at 90.
    float strength = clamp(2.0 * dot(direction, normalize(position - eye)), 0.0, 1.0);
    gl_Position = project(position + facingCamera(offset * SIZE_GAIN * strength));
    uv = texCoord;
    tint = COLOR;
}
