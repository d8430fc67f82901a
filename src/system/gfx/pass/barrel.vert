layout(location = 0) in vec3 position;

layout(register = 0) uniform mat4 transform;
layout(register = 4) uniform float eyeShift;

out vec2 corner;

// The share of the screen that one eye takes.
const vec2 EYE_SIZE = vec2(0.4, 0.8);

void main() {
    gl_Position = vec4(position, 1.0) * transform;
    gl_Position.xy = gl_Position.xy * EYE_SIZE - vec2(eyeShift, 0.0);
    corner = position.xy;
}
