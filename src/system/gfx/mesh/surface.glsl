// What the fragment stages of the mesh passes share: the normal-mapped surface under the scene's one light.

layout(slot = 0) uniform sampler<_TEX0> colorMap;
layout(slot = 1) uniform sampler<_TEX1> normalMap;
layout(slot = 3) uniform sampler<_TEX3> environment;

layout(register = 0) uniform vec3 light;
layout(register = 1) uniform vec4 material; // ambient, diffuse, specular, shininess

in vec2 colorUv;
in vec2 normalUv;
in vec3 viewDirection;
in mat3 tangentFrame;

struct Surface {
    vec3 normal;
    vec3 reflection; // of the view ray
};

Surface surfaceHere() {
    vec3 bump = texture(normalMap, normalUv).rgb * 2.0 - 1.0;
    vec3 normal = tangentFrame * vec3(-bump.x, bump.yz);
    return Surface(normal, reflect(normalize(viewDirection), normal));
}

// The highlight goes into all four channels.
vec4 lit(vec4 color, Surface surface) {
    color.rgb *= material.x + material.y * clamp(dot(surface.normal, light), 0.0, 1.0);
    // pow(0, 0) is undefined, and would spoil the pixel even with no specular weight.
    float facing = clamp(dot(surface.reflection, light), 1e-6, 1.0);
    return color + material.z * pow(facing, material.w);
}

vec4 reflected(Surface surface) {
    return sampleDirection(environment, surface.reflection);
}
