#version 330 core
in vec4 pixelColor;
out vec4 result;

void main()
{
    result = pixelColor;
}
