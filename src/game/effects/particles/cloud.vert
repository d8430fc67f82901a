#include "game/effects/camera.glsl"

// In a box from -0.5 to 0.5, which is wrapped around the camera's target.
layout(location = 0) in vec3 seed;
layout(location = 1) in vec2 offset;
layout(location = 2) in vec2 texCoord;
layout(location = 3) in float opacity;

layout(register = 4) uniform vec3 target;
layout(register = 5) uniform float drift;
layout(register = 6) uniform vec4 color;

const vec3 BOX = vec3(100.0, 10.0, 100.0);
const float MEAN_HEIGHT = 20.0;

out vec2 uv;
out vec4 tint;

void main() {
    vec2 place = wrapAround(seed.xz - vec2(drift, 0.0), target.xz / BOX.xz) + offset;
    gl_Position = project(vec3(place.x, seed.y, place.y) * BOX + vec3(0.0, MEAN_HEIGHT, 0.0));
    uv = texCoord;
    tint = vec4(color.rgb, color.a * opacity);
}
