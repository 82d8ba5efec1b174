#version 330 core
// One triangle that covers the frame, with the colors so far outside that they are right at its edges.
uniform vec4 lowColor;
uniform vec4 highColor;
out vec4 pixelColor;

void main()
{
    vec2 corner = vec2(gl_VertexID == 1 ? 3.0 : -1.0, gl_VertexID == 2 ? 3.0 : -1.0);
    vec4 color = lowColor + (highColor - lowColor) * (corner.y * 0.5 + 0.5);
    pixelColor = vec4(color.rgb * color.a, color.a);
    gl_Position = vec4(corner, 1.0, 1.0);
}
