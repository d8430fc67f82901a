layout(location = 0) in vec3 position;
layout(location = 1) in vec2 texCoord;

layout(register = 0) uniform mat4 toClip;

out vec2 uv;

void main() {
    gl_Position = vec4(position, 1.0) * toClip;
    uv = texCoord;
}
