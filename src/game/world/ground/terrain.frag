#include "game/world/ground/bumps.glsl"

// The ground fills the screen, and its maps are soft enough to hide where one mip level gives way to the next.
layout(slot = 0) uniform sampler<_TEX0,mipfast> groundMap;
#ifndef GROUND_ONLY
layout(slot = 2) uniform sampler<_TEX2,mipfast> rockMap;
layout(slot = 3) uniform sampler<_TEX3,mipfast> sandMap;
#endif

// The weight of the water at the shore.
const float SHALLOWS = 0.1;

in vec2 colorUv;
in vec4 tint;
in float depth;

void main() {
    float sunk = clamp(depth, 0.0, 1.0);
    vec3 surface = texture(groundMap, colorUv).rgb;
#ifndef GROUND_ONLY
    surface = mix(texture(rockMap, colorUv).rgb, surface, tint.a);
    surface = mix(surface, texture(sandMap, colorUv).rgb, sunk);
#endif
    fragColor = vec4(surface * tint.rgb * brightness(), min(1.0, sqrt(sunk) + SHALLOWS));
}
