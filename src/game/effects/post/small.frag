layout(slot = 0) uniform sampler<2d,linear,clamp> source;

layout(register = 0) uniform float spacing;

in vec2 uv;

vec4 tap(vec2 steps) {
    return texture(source, uv + steps * spacing);
}

void main() {
    fragColor = 0.2 * (2.0 * tap(vec2(0, 0)) + tap(vec2(0, 1)) + tap(vec2(1, 0)) + tap(vec2(1, 1)));
}
