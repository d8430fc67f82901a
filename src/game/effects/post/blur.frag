layout(slot = 0) uniform sampler<2d,linear,clamp> source;

layout(register = 0) uniform vec2 spacing;

in vec2 uv;

vec4 tap(float steps) {
    return texture(source, uv + steps * spacing);
}

void main() {
    fragColor = 0.2 * (tap(-2.0) + tap(-1.0) + tap(0.0) + tap(1.0) + tap(2.0));
}
