layout(slot = 0) uniform sampler<2d,linear,clamp> scene;

in vec2 corner;

const float CENTRE_SCALE = 0.8;
// The lens's distortion, as a polynomial of the squared radius.
const vec3 LENS = vec3(1.0, 0.22, 0.24);

void main() {
    float r2 = dot(corner, corner);
    float scale = CENTRE_SCALE * dot(LENS, vec3(1.0, r2, r2 * r2));
    fragColor = texture(scene, 0.5 + vec2(0.5, -0.5) * scale * corner);
}
