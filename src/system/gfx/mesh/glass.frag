#include "system/gfx/mesh/surface.glsl"

layout(register = 2) uniform float opacity;

void main() {
    Surface surface = surfaceHere();
    vec4 color = lit(texture(colorMap, colorUv), surface) * reflected(surface);
    fragColor = vec4(color.rgb, opacity);
}
