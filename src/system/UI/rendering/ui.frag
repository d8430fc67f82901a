layout(slot = 0) uniform sampler<_TEX0,anisotropic8x> picture;
layout(register = 0) uniform mat4 colorMatrix;

in vec4 color;
in vec2 uv;

const float SHARPENING_BIAS = -1.0;

void main() {
    fragColor = texture(picture, uv, SHARPENING_BIAS) * color;
#ifdef RECOLORED
    fragColor = fragColor * colorMatrix;
#endif
}
