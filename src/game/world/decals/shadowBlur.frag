layout(slot = 0) uniform sampler<2d,linear,clamp> source;

layout(register = 0) uniform float spacing;

in vec2 uv;

vec4 tap(float steps) {
    return texture(source, uv + vec2(0.0, steps * spacing));
}

void main() {
    // No average: the shadow keeps its strength and grows a tail.
    fragColor = tap(0.0) + 0.5 * tap(1.0) + 0.3 * tap(2.0) + 0.1 * tap(3.0);
}
