// A Gaussian blur along one axis. Sampling between two pixels reads both of them at once.
in vec2 uv;
uniform sampler2D texture0;
uniform vec2 pixelStep;     // the distance to the next pixel; smaller for a weaker blur
out vec4 finalColor;
void main() {
#ifdef WIDE
    finalColor = texture(texture0, uv) * 0.138
        + (texture(texture0, uv + pixelStep * 1.46) + texture(texture0, uv - pixelStep * 1.46)) * 0.240
        + (texture(texture0, uv + pixelStep * 3.40) + texture(texture0, uv - pixelStep * 3.40)) * 0.139
        + (texture(texture0, uv + pixelStep * 5.35) + texture(texture0, uv - pixelStep * 5.35)) * 0.052;
#else
    finalColor = texture(texture0, uv) * 0.4 + (texture(texture0, uv + pixelStep * 1.2) + texture(texture0, uv - pixelStep * 1.2)) * 0.3;
#endif
}
