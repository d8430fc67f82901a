#include "game/world/ground/ground.glsl"

layout(location = 1) in vec3 normal;
layout(location = 2) in vec3 tangent;
layout(location = 3) in vec2 colorCoord;
layout(location = 4) in vec2 edgeDistances;
layout(location = 5) in vec2 normalCoord;
layout(location = 6) in float lift;

out vec2 colorUv;
out vec2 normalUv;
out vec2 inside;
out vec3 surfaceLight;

void main() {
    gl_Position = project(position + vec3(0.0, lift, 0.0));
    colorUv = colorCoord;
    normalUv = normalCoord;
    inside = edgeDistances;
    surfaceLight = lightOnSurface(normal, tangent);
}
