#include "game/effects/camera.glsl"

layout(location = 0) in vec3 position;
layout(location = 1) in vec2 corner;
layout(location = 2) in vec2 offset;
layout(location = 3) in vec2 texCoord;
layout(location = 4) in vec4 color;

layout(register = 4) uniform float opacity;
layout(register = 5) uniform float aspectRatio;
layout(register = 6) uniform float pulse;

out vec2 uv;
out vec4 tint;

void main() {
#ifdef ON_GROUND
    vec2 reach = corner * pulse + offset;
    gl_Position = project(position + vec3(reach.x, 0.0, reach.y));
#else
    // Added in clip space, so a mark faces the screen and shrinks with its distance.
    gl_Position = project(position) + vec4(corner * vec2(1.0, aspectRatio) + offset, 0.0, 0.0);
#endif
    uv = texCoord;
    tint = vec4(color.rgb, color.a * opacity);
}
