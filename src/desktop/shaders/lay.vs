// A rectangle of a picture laid flat onto a rectangle of the surface.
in vec2 vertexTexCoord;
uniform vec4 place;         // left, bottom, right, top of the surface, 0 to 1
uniform vec4 part;          // the same of the picture
out vec2 uv;
void main() {
    uv = mix(part.xy, part.zw, vertexTexCoord);
    gl_Position = vec4(mix(place.xy, place.zw, vertexTexCoord) * 2.0 - 1.0, 0.0, 1.0);
}
