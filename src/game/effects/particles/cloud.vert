#include "game/effects/camera.glsl"

// In a box from -0.5 to 0.5, which is wrapped around the middle of the view.
layout(location = 0) in vec3 seed;
layout(location = 1) in vec2 offset;
layout(location = 2) in vec2 texCoord;
layout(location = 3) in float opacity;

layout(register = 4) uniform vec3 centre;
layout(register = 5) uniform float drift;
layout(register = 6) uniform vec4 color;

const float GEO_SCALE = 100.0;
// The layer is as thick as these are apart, and has its middle at the lower one.
const float MIN_HEIGHT = 20.0;
const float MAX_HEIGHT = 30.0;
// The eye can be among the clouds. One that passes close by would cover the map, so it fades between these depths.
const float GONE_AT = 4.0;
const float WHOLE_AT = 16.0;

out vec2 uv;
out vec4 tint;

void main() {
    vec2 place = wrapAround(seed.xz - vec2(drift, 0.0), centre.xz / GEO_SCALE) + offset;
    float height = MIN_HEIGHT + seed.y * (MAX_HEIGHT - MIN_HEIGHT);
    gl_Position = project(vec3(place.x * GEO_SCALE, height, place.y * GEO_SCALE));
    uv = texCoord;
    tint = vec4(color.rgb, color.a * opacity * smoothstep(GONE_AT, WHOLE_AT, gl_Position.w));
}
