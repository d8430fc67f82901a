layout(slot = 0) uniform sampler<2d,linear,clamp> source;

in vec2 uv;

void main() {
    vec4 color = texture(source, uv);
    float energy = dot(color.rgb, color.rgb) / 3.0;
    fragColor = color * energy * energy;
}
