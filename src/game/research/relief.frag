layout(slot = 0) uniform sampler<_TEX0,repeat> lines;

in vec2 uv;
in float brightness;

void main() {
    fragColor = texture(lines, uv) * brightness;
}
