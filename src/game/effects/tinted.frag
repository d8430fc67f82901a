// A texture times a colour, for every vertex shader that hands these two on.

layout(slot = 0) uniform sampler<_TEX0> picture;

in vec2 uv;
in vec4 tint;

void main() {
    fragColor = texture(picture, uv) * tint;
}
