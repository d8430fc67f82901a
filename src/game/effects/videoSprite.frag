layout(slot = 0) uniform sampler<2d,linear,clamp> video;

in vec2 uv;

void main() {
    fragColor = texture(video, uv);
}
