layout(location = 0) in vec3 position;
layout(location = 1) in vec3 normal;
layout(register = 0) uniform mat4 viewProjection;
layout(register = 4) uniform float textureScale;
layout(register = 5) uniform vec3 light;

out vec2 uv;
out float brightness;

void main() {
    gl_Position = vec4(position, 1.0) * viewProjection;
    uv = position.xz * textureScale;
    // The patch fades out toward its rim, 50 units from the middle, rather than ending in a cut.
    float rim = 1.0 - smoothstep(38.0, 49.0, max(abs(position.x), abs(position.z)));
    brightness = clamp(dot(normal, light), 0.0, 1.0) * rim;
}
