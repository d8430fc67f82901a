#include "game/effects/camera.glsl"

layout(location = 0) in vec3 centre;
layout(location = 1) in vec3 velocity;
layout(location = 2) in vec2 texCoord;
layout(location = 3) in vec2 corner;
layout(location = 4) in vec3 color;
layout(location = 5) in float burstPhase;

layout(register = 4) uniform mat4 world;
layout(register = 8) uniform float phase;
layout(register = 9) uniform float aspectRatio;

const float REACH = 1.3;

out vec2 uv;
out vec4 tint;

void main() {
    float life = fract(burstPhase + phase);
    // Sparks start fast and slow down, and fall ever faster.
    float flown = sqrt(life);
    vec3 spark = centre + REACH * flown * velocity - vec3(0.0, life * life, 0.0);

    // The corner is added in clip space, so a spark faces the screen and shrinks with its distance.
    gl_Position = 2.0 * project((vec4(spark, 1.0) * world).xyz) + vec4(corner.x, corner.y * aspectRatio, 0.0, 1.0);
    uv = texCoord;
    tint = vec4(color, 1.0 - flown);
}
