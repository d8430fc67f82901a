#include "game/effects/particles/weather.glsl"

layout(register = 6) uniform float opacity;

const vec4 COLOR = vec4(0.8, 0.9, 1.0, 0.5);

// A drop right before the eye would be a beam across the screen, so it fades from the far distance to the near one.
const float NEAR = 1.0;
const float FAR = 5.0;

out vec4 tint;

void main() {
    float height = fract(seed.y - fall);
#ifdef AROUND_HABITAT
    const vec2 STREAK = vec2(0.001, 0.05);
    const float SCALE = 2.0;
    gl_Position = project(SCALE * inWorld(seed.xz, height, corner * STREAK));
#else
    const vec2 STREAK = vec2(0.0002, 0.03);
    gl_Position = project(inWorld(nearCamera(seed.xz), height, corner * STREAK));
#endif
    tint = vec4(COLOR.rgb, COLOR.a * opacity) * corner.y;
    tint.a *= smoothstep(NEAR, FAR, gl_Position.w);
}
