layout(slot = 0) uniform sampler<_TEX0> waveMap;
layout(slot = 1) uniform sampler<_TEX1> sky;

layout(register = 0) uniform vec4 waterColor;

// A normal shorter than 1 flattens the reflected ray, so that the sea mirrors the bright horizon.
const float NORMAL_LENGTH = 2.0 / 3.0;

in vec4 waveUvs;
in vec3 ray;

void main() {
    vec3 waves = texture(waveMap, waveUvs.xy).rbg + texture(waveMap, waveUvs.zw).rbg - 1.0;
    fragColor = sampleDirection(sky, reflect(ray, waves * NORMAL_LENGTH)) * waterColor;
}
