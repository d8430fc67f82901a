layout(location = 0) in vec2 position;
layout(location = 1) in vec4 vertexColor;
layout(location = 2) in vec2 texCoord;

// 1 / view width, 1 / view height, pixels to a canvas unit
layout(register = 1) uniform vec4 view;
layout(register = 2) uniform vec4 tint;
layout(register = 4) uniform mat4 world;

out vec4 color;
out vec2 uv;
out vec2 screen;

void main() {
    vec4 onCanvas = vec4(position, 0.0, 1.0) * world;
    vec2 pixel = onCanvas.xy * view.z;
#ifdef SNAP_TO_PIXELS
    // The text moves as a whole. Snapping each corner would change the width of small glyphs and of the gaps.
    pixel.x -= fract(world[0].w * view.z);
#endif
    screen = pixel * view.xy;
    gl_Position = vec4((screen - 0.5) * vec2(2.0, -2.0), onCanvas.z * view.z, onCanvas.w);
    color = vertexColor * tint;
    uv = texCoord;
}
