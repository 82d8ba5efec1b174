#version 330 core
flat in vec4 pixelColor;
out vec4 result;

void main()
{
    result = vec4(pixelColor.rgb * pixelColor.a, pixelColor.a);
}
