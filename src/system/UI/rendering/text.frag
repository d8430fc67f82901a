layout(slot = 0) uniform sampler<_TEX0> glyphs;
layout(register = 0) uniform mat4 colorMatrix;

in vec4 color;
in vec2 uv;

const float SHARPENING_BIAS = -1.25;

vec4 tap(vec2 offset) {
    return texture(glyphs, uv + offset, SHARPENING_BIAS);
}

// Glyphs are drawn at a fifth of their size. One sample of a sharp mip level would miss thin strokes, so four cover
// the pixel.
void main() {
    vec2 across = dFdx(uv) * 0.22;
    vec2 down = dFdy(uv) * 0.22;
    vec4 texel = (tap(across + down) + tap(across - down) + tap(-across + down) + tap(-across - down)) * 0.25;
    fragColor = (texel * color) * colorMatrix;
}
