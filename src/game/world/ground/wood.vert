#include "game/world/ground/cover.glsl"

layout(register = 5) uniform float lift;

const float REPEATS_PER_UNIT = 0.1;
// Nothing grows this deep under water.
const float BARE_DEPTH = 2.0;

out vec2 uv;
out vec4 tint;

void main() {
    float height = position.y + lift;
    gl_Position = project(vec3(position.x, height, position.z));
    uv = position.xz * REPEATS_PER_UNIT + vec2(12.5, 0.0);
    tint = vec4(1.0, 1.0, 1.0, clamp(height + BARE_DEPTH, 0.0, 1.0)) * cover();
}
