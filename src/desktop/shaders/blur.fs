// A bell curve along one direction. Each look between two pixels takes both of them.
in vec2 uv;
uniform sampler2D texture0;
uniform vec2 way;           // one pixel along the direction, or less for a weaker blur
out vec4 finalColor;
void main() {
#ifdef WIDE
    finalColor = texture(texture0, uv) * 0.138
        + (texture(texture0, uv + way * 1.46) + texture(texture0, uv - way * 1.46)) * 0.240
        + (texture(texture0, uv + way * 3.40) + texture(texture0, uv - way * 3.40)) * 0.139
        + (texture(texture0, uv + way * 5.35) + texture(texture0, uv - way * 5.35)) * 0.052;
#else
    finalColor = texture(texture0, uv) * 0.4 + (texture(texture0, uv + way * 1.2) + texture(texture0, uv - way * 1.2)) * 0.3;
#endif
}
