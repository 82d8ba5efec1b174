#version 330 core
in vec2 pixelUv;
in vec4 pixelColor;
in vec3 worldPosition;

uniform sampler2D mainTexture;
uniform vec4 mainTexturePlace;
uniform float time;
uniform float additive;

out vec4 result;

const vec3 worldNormal = vec3(-1.0, 0.0, 0.0);

//PAINT

void main()
{
    // Textures have premultiplied colors; so must the result.
#ifdef BARE
    result = paint(pixelUv, pixelColor);
#else
    vec4 tint = vec4(pixelColor.rgb * pixelColor.a, pixelColor.a);
    vec4 color = paint(pixelUv * mainTexturePlace.xy + mainTexturePlace.zw, tint);
    result = vec4(color.rgb, color.a * (1.0 - additive));
#endif
}
