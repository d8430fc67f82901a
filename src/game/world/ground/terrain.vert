#include "game/world/ground/ground.glsl"

layout(location = 1) in vec3 normal;
layout(location = 2) in vec3 tangent;
layout(location = 3) in vec4 color;
layout(location = 4) in float shadow;

// Repeats to a world unit: of the normal map, and of the colour maps.
layout(register = 5) uniform vec2 textureScales;

// From this far below sea level, there is only sand.
const float FULL_DEPTH = 2.8;

out vec2 normalUv;
out vec2 colorUv;
out vec3 surfaceLight;
out vec4 tint;
out float depth;

void main() {
    gl_Position = project(position);
    vec2 place = vec2(position.x, -position.z);
    normalUv = place * textureScales.x;
    colorUv = place * textureScales.y;
    surfaceLight = lightOnSurface(normal, tangent);
    tint = vec4(color.rgb * shadow, color.a);
    depth = -position.y / FULL_DEPTH;
}
