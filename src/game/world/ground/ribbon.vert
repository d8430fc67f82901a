#include "game/world/ground/ground.glsl"

layout(location = 1) in vec3 normal;
layout(location = 2) in vec2 texCoord;

layout(register = 5) uniform float lift;
layout(register = 6) uniform vec4 color;

out vec2 uv;
out vec4 tint;

void main() {
    gl_Position = project(position + vec3(0.0, lift, 0.0));
    uv = texCoord;
    tint = vec4(color.rgb * dot(normal, light), color.a);
}
