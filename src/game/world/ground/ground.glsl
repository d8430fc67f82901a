// The start of every vertex shader that draws the ground or onto it. Decals are tested for the terrain's very depth,
// so all of them project through this one function.

layout(location = 0) in vec3 position;

layout(register = 0) uniform mat4 viewProjection;
layout(register = 4) uniform vec3 light;

vec4 project(vec3 point) {
    return vec4(point, 1.0) * viewProjection;
}

// The light in the axes of bumps.glsl.
vec3 lightOnSurface(vec3 normal, vec3 tangent) {
    return vec3(-dot(light, tangent), dot(light, normal), dot(light, cross(tangent, normal)));
}
