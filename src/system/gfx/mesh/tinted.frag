#include "system/gfx/mesh/surface.glsl"

const vec3 TINT = vec3(231.0, 224.0, 153.0) / 255.0;
const float LIT_WEIGHT = 0.4;
const float OPACITY = 0.7;

void main() {
    Surface surface = surfaceHere();
    vec4 color = lit(texture(colorMap, colorUv), surface) * LIT_WEIGHT + reflected(surface);
    fragColor = vec4(color.rgb * TINT, OPACITY);
}
