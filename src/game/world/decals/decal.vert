#include "game/world/ground/ground.glsl"

// (0, 0) is the middle of the picture.
layout(location = 1) in vec2 texCoord;

layout(register = 5) uniform vec4 color;

out vec2 uv;
out vec4 tint;

void main() {
    gl_Position = project(position);
    uv = texCoord + 0.5;
    tint = color;
}
