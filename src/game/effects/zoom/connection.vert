#include "game/effects/camera.glsl"

layout(location = 0) in vec3 position;
layout(location = 1) in vec2 texCoord;
layout(location = 2) in vec4 color;

layout(register = 4) uniform float opacity;
layout(register = 5) uniform float slide;

out vec2 uv;
out vec4 tint;

void main() {
    gl_Position = project(position);
    uv = texCoord + vec2(0.0, slide);
    tint = vec4(color.rgb, color.a * opacity);
}
