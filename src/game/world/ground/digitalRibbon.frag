layout(slot = 0) uniform sampler<_TEX0> pathMap;
layout(slot = 1) uniform sampler<_TEX1> laneMap;

in vec2 uv;
in vec4 laneUvs;

void main() {
    vec4 path = texture(pathMap, uv);
    vec4 lanes = texture(laneMap, laneUvs.xy) + texture(laneMap, laneUvs.zw);
    fragColor = vec4(path.rgb + lanes.rgb * lanes.a, max(lanes.a, path.a));
}
