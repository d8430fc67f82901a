layout(slot = 0) uniform sampler<_TEX0> glyphs;
layout(register = 0) uniform mat4 colorMatrix;

in vec4 color;
in vec2 uv;

const float SHARPENING_BIAS = -1.25;
const float TAP_DISTANCE = 0.2; // in pixels
const float EDGE_BOOST = 0.45;

vec4 tap(vec2 offset) {
    return texture(glyphs, uv + offset, SHARPENING_BIAS);
}

// Glyphs are drawn at a fifth of their size. One sample of a sharp mip level would miss thin strokes, so four cover
// the pixel.
void main() {
    vec2 across = dFdx(uv) * TAP_DISTANCE;
    vec2 down = dFdy(uv) * TAP_DISTANCE;
    vec4 texel = (tap(across + down) + tap(across - down) + tap(-across + down) + tap(-across - down)) * 0.25;
    // Blending happens in gamma space, where a half-covered pixel of light text on a dark ground looks too dim.
    float lightness = dot(color.rgb, vec3(0.3, 0.6, 0.1));
    texel.a += texel.a * (1.0 - texel.a) * EDGE_BOOST * lightness;
    fragColor = (texel * color) * colorMatrix;
}
