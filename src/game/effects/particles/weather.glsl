// Rain and snow fall through a box. Within it, lengths are measured in boxes.

#include "game/effects/camera.glsl"

layout(location = 0) in vec3 seed;
layout(location = 1) in vec2 corner;

layout(register = 4) uniform vec3 eye;
// How far everything has fallen.
layout(register = 5) uniform float fall;

const float BOX = 50.0;
// The wind blows towards -x.
const float SLANT = 0.2;

// `offset` goes sideways on screen, and down in the world.
vec3 inWorld(vec2 place, float height, vec2 offset) {
    vec3 point = BOX * (vec3(place.x, height - offset.y, place.y) + offset.x * screenRight());
    point.x += SLANT * point.y;
    return point;
}

vec2 nearCamera(vec2 place) {
    return wrapAround(place, eye.xz / BOX);
}
