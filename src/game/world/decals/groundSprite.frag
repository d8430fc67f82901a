#include "game/world/ground/bumps.glsl"

layout(slot = 0) uniform sampler<_TEX0> colorMap;

in vec2 colorUv;
// Negative where the patch reaches beyond the sprite, into its neighbours on the page.
in vec2 inside;

void main() {
    vec4 color = texture(colorMap, colorUv);
    fragColor = vec4(color.rgb * brightness(), color.a);
    if (min(inside.x, inside.y) < 0.0) {
        discard;
    }
}
