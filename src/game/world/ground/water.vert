#include "game/world/ground/ground.glsl"

layout(register = 5) uniform vec3 centre;
// How far each of the two layers of waves has drifted.
layout(register = 6) uniform vec4 drift;
layout(register = 7) uniform vec3 eye;

const float LONG_WAVE_REPEATS = 0.175;
const float SHORT_WAVE_REPEATS = 0.245;

out vec4 waveUvs;
out vec3 ray;

void main() {
    vec3 point = vec3(position.x + centre.x, 0.0, position.z + centre.z);
    gl_Position = project(point);
    waveUvs = vec4(point.xz * LONG_WAVE_REPEATS, point.xz * SHORT_WAVE_REPEATS) + drift;
    ray = point - eye;
}
