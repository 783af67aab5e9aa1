// Copies a rectangle of a texture to a rectangle of the current surface.
in vec2 vertexTexCoord;
uniform vec4 place;         // target rectangle: left, bottom, right, top, from 0 to 1
uniform vec4 part;          // source rectangle, in the same format
out vec2 uv;
void main() {
    uv = mix(part.xy, part.zw, vertexTexCoord);
    gl_Position = vec4(mix(place.xy, place.zw, vertexTexCoord) * 2.0 - 1.0, 0.0, 1.0);
}
