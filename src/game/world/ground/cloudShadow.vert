#include "game/world/ground/ground.glsl"

layout(register = 5) uniform float drift;

const float REPEATS_PER_UNIT = 0.03;

out vec2 uv;
out vec4 tint;

void main() {
    // Over the sea it lies on the water.
    gl_Position = project(vec3(position.x, max(position.y, 0.0), position.z));
    uv = position.xz * REPEATS_PER_UNIT + vec2(drift, 0.0);
    tint = vec4(1.0);
}
