layout(slot = 0) uniform sampler<2d,linear,clamp> source;

layout(register = 0) uniform float texel;

in vec2 uv;

vec4 covered(vec2 offset) {
    return step(1.0 / 255.0, texture(source, uv + offset * texel));
}

void main() {
    fragColor = 0.25 * (covered(vec2(0, 0)) + covered(vec2(0, 1)) + covered(vec2(1, 0)) + covered(vec2(1, 1)));
}
