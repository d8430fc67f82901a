layout(slot = 0) uniform sampler<2d,linear,clamp> scene;
layout(slot = 1) uniform sampler<2d,linear,clamp> blurred;
layout(slot = 2) uniform sampler<2d,linear,clamp> bloom;
layout(slot = 3) uniform sampler<2d,linear,clamp> distortion;

// Half a texel of the blurred scene, by which shrinking has shifted it.
layout(register = 0) uniform vec2 blurOffset;
// From 0 while the terrain is shown in full to 1 on the zoomed-out map, which is kept sharp.
layout(register = 1) uniform float zoom;

const float DISTORTION_SCALE = 0.005;
const float TILT_GAIN = 1.2;
const float BLOOM_WEIGHT = 0.7;

in vec2 uv;

void main() {
    vec2 place = uv + DISTORTION_SCALE * (texture(distortion, uv).rg - 0.5);
    float fromMiddle = 2.0 * uv.y - 1.0;
    float tilt = clamp(TILT_GAIN * fromMiddle * fromMiddle - zoom, 0.0, 1.0);
    fragColor = mix(texture(scene, place), texture(blurred, place + blurOffset), tilt);
    fragColor.rgb += BLOOM_WEIGHT * texture(bloom, place).rgb;
}
