#include "game/world/ground/ground.glsl"

layout(location = 2) in vec2 texCoord;

// One lane is shifted by this, the other by its opposite.
layout(register = 5) uniform vec2 laneShift;

out vec2 uv;
out vec4 laneUvs;

void main() {
    gl_Position = project(position);
    uv = texCoord;
    laneUvs = vec4(texCoord + laneShift, texCoord - laneShift);
}
