layout(slot = 0) uniform sampler<2d,linear,repeat> dash;

in vec2 uv;

void main() {
    fragColor = texture(dash, uv);
}
