#include "game/effects/camera.glsl"

// x and z at the source; y is the particle's phase.
layout(location = 0) in vec3 seed;
layout(location = 1) in vec2 texCoord;
layout(location = 2) in vec2 corner;

layout(register = 4) uniform mat4 emitter;
layout(register = 8) uniform float phase;
layout(register = 9) uniform vec4 color;

// Over a particle's life.
const vec3 RISE = vec3(-1.5, 4.0, 0.0);
const float GROWTH = 2.0;

out vec2 uv;
out vec4 tint;

void main() {
    float life = fract(seed.y + phase);
    vec3 source = (vec4(seed.x, 0.0, seed.z, 1.0) * emitter).xyz;
    gl_Position = project(source + life * (RISE + facingCamera(corner * GROWTH)));
    uv = texCoord;
    tint = vec4(color.rgb, color.a * (1.0 - life));
}
