layout(location = 0) in vec3 position;
layout(location = 1) in vec2 texCoord;

layout(register = 0) uniform mat4 transform;

out vec4 clipPosition;
out vec2 uv;

void main() {
    clipPosition = vec4(position, 1.0) * transform;
    gl_Position = clipPosition;
    uv = texCoord;
}
