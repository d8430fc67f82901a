#include "game/effects/particles/weather.glsl"

layout(location = 2) in vec2 texCoord;
layout(location = 3) in float spinPhase;

const vec2 FLAKE = vec2(0.001, 0.002);
const float SWAY = 0.01;
// In radians for each box that a flake falls.
const float SWAY_RATE = 50.0;
const float SPIN_RATE = 10.0;

out vec2 uv;
out vec4 tint;

void main() {
    float height = seed.y - fall;
    vec2 place = seed.xz + vec2(SWAY * sin(SWAY_RATE * height), 0.0);
    float spin = SPIN_RATE * height + spinPhase;
    vec2 turned = corner * cos(spin) + vec2(corner.y, -corner.x) * sin(spin);
    gl_Position = project(inWorld(nearCamera(place), fract(height), turned * FLAKE));
    uv = texCoord;
    tint = vec4(1.0);
}
