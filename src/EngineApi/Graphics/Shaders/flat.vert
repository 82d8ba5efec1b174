#version 330 core
// Loose triangles: sprites, lines, particles, text, the user interface.
layout(location = 0) in vec3 vertexPosition;
layout(location = 1) in vec2 vertexUv;
layout(location = 2) in vec4 vertexColor;

uniform mat4 toClip;

out vec2 pixelUv;
out vec4 pixelColor;
out vec3 worldPosition;

void main()
{
    pixelUv = vertexUv;
#ifdef BARE
    pixelColor = vec4(vertexColor.rgb * vertexColor.a, vertexColor.a);
#else
    pixelColor = vertexColor;
#endif
    worldPosition = vertexPosition;
    gl_Position = toClip * vec4(vertexPosition, 1.0);
}
