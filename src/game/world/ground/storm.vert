#include "game/world/ground/cover.glsl"

layout(register = 5) uniform float drift;
layout(register = 6) uniform vec3 eye;

const float REPEATS_PER_UNIT = 0.02;
const float LIFT = 0.1;
const vec3 DUST = vec3(204.0, 135.0, 97.0) / 255.0;

out vec2 uv;
out vec4 tint;

void main() {
    vec3 point = vec3(position.x, max(position.y, 0.0) + LIFT, position.z);
    gl_Position = project(point);
    uv = vec2(position.x, -position.z) * REPEATS_PER_UNIT + vec2(drift, 0.0);

    // It fades where the line of sight grazes the ground, which would show that it is a sheet.
    float facing = min(1.0, 2.0 * abs(dot(normal, normalize(point - eye))));
    tint = vec4(DUST, facing) * cover();
}
