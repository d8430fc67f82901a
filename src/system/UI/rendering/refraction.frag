layout(slot = 0) uniform sampler<_TEX0> ripples;
layout(slot = 1) uniform sampler<_TEX1> scene;
layout(register = 0) uniform mat4 colorMatrix;
// the grey that shifts nothing, and the shift from black to white
layout(register = 5) uniform vec2 distortion;

in vec4 color;
in vec2 uv;
in vec2 screen;

void main() {
    vec4 ripple = texture(ripples, uv);
    vec4 behind = texture(scene, screen + (ripple.rg - distortion.x) * distortion.y);
    fragColor = vec4((behind * colorMatrix).rgb, ripple.a * color.a);
}
