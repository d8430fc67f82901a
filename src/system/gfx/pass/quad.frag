layout(slot = 0) uniform sampler<_TEX0> source;
layout(register = 0) uniform float alpha;

in vec2 uv;

void main() {
    fragColor = texture(source, uv);
    fragColor.a *= alpha;
}
