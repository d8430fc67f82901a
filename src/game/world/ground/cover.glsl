// For what lies thicker on lit ground than in the shade or on rock.

#include "game/world/ground/ground.glsl"

layout(location = 1) in vec3 normal;
// Its alpha is 1 on ground and 0 on rock.
layout(location = 3) in vec4 color;

float cover() {
    return dot(normal, light) * (0.5 + 0.5 * color.a);
}
