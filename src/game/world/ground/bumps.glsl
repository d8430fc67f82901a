// Lights the ground by a normal map whose red lies against the tangent and whose blue lies along the normal.

layout(slot = 1) uniform sampler<_TEX1,mipfast> normalMap;

// Ambient and diffuse.
layout(register = 0) uniform vec2 material;

in vec2 normalUv;
in vec3 surfaceLight;

float brightness() {
    vec3 normal = 2.0 * texture(normalMap, normalUv).rbg - 1.0;
    return material.x + material.y * clamp(dot(normal, surfaceLight), 0.0, 1.0);
}
