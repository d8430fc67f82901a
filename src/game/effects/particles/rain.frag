in vec4 tint;

void main() {
    fragColor = tint;
}
