#include "system/gfx/mesh/surface.glsl"

// Red is the reflectivity, green marks where the paint goes.
layout(slot = 2) uniform sampler<_TEX2> materialMap;

layout(register = 3) uniform vec4 paintComplement;
layout(register = 4) uniform vec4 meshColor;
layout(register = 5) uniform mat4 colorMatrix;

in vec2 materialUv;

void main() {
    Surface surface = surfaceHere();
    vec4 marks = texture(materialMap, materialUv);
    vec4 color = lit(texture(colorMap, colorUv) - paintComplement * marks.g, surface);
#ifndef NO_REFLECTION
    color += reflected(surface) * marks.r;
#endif
    fragColor = (color * meshColor) * colorMatrix;
}
