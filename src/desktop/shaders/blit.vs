// Copies a rectangle of a texture to a rectangle of the current surface.
in vec2 vertexTexCoord;
uniform vec4 target;        // target rectangle: left, bottom, right, top, from 0 to 1
uniform vec4 source;        // source rectangle, in the same format
out vec2 uv;
void main() {
    uv = mix(source.xy, source.zw, vertexTexCoord);
    gl_Position = vec4(mix(target.xy, target.zw, vertexTexCoord) * 2.0 - 1.0, 0.0, 1.0);
}
