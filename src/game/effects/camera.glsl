// The camera, for the vertex shaders of effects.

layout(register = 0) uniform mat4 viewProjection;

vec4 project(vec3 point) {
    return vec4(point, 1.0) * viewProjection;
}

// The world directions of the screen's x and y. They are as long as the projection magnifies along them.
vec3 screenRight() {
    return viewProjection[0].xyz;
}

vec3 screenUp() {
    return viewProjection[1].xyz;
}

// A step in world units, parallel to the screen.
vec3 facingCamera(vec2 offset) {
    return normalize(screenRight()) * offset.x + normalize(screenUp()) * offset.y;
}

// Moves a coordinate by whole units until it is within half a unit of the centre: a field that goes with the camera.
vec2 wrapAround(vec2 place, vec2 centre) {
    return fract(place - centre + 0.5) - 0.5 + centre;
}
