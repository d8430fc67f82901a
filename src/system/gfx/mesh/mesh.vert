// The vertex stage of all three mesh passes.

layout(location = 0) in vec3 position;
layout(location = 1) in vec2 texCoord;
layout(location = 2) in vec3 tangent;
layout(location = 3) in vec3 normal;

layout(register = 0) uniform mat4 viewProjection;
layout(register = 4) uniform mat4 world;
layout(register = 8) uniform float localScale;
layout(register = 10) uniform vec3 cameraPos;
layout(register = 16) uniform mat4 texColorMatrix;
layout(register = 20) uniform mat4 texNormalMatrix;
layout(register = 24) uniform mat4 texMaterialMatrix;

out vec2 colorUv;
out vec2 normalUv;
out vec2 materialUv;
out vec3 viewDirection;
out mat3 tangentFrame;

void main() {
    vec4 worldPosition = vec4(position * localScale, 1.0) * world;
    gl_Position = worldPosition * viewProjection;
    viewDirection = normalize(worldPosition.xyz - cameraPos);

    vec4 uv = vec4(texCoord, 0.0, 1.0);
    colorUv = (uv * texColorMatrix).xy;
    normalUv = (uv * texNormalMatrix).xy;
    materialUv = (uv * texMaterialMatrix).xy;

    vec3 worldTangent = normalize(tangent * mat3(world));
    vec3 worldNormal = normalize(normal * mat3(world));
    tangentFrame = mat3(worldTangent, cross(worldTangent, worldNormal), worldNormal);
}
