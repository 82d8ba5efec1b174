#version 330 core
in vec2 pixelUv;
in vec4 pixelColor;
in vec3 worldPosition;
in vec3 smoothNormal;
in vec3 shadowPosition;
#ifdef TRIM
flat in vec4 pixelTrim;
in vec2 trimPlace;
#endif
flat in float glow;

uniform sampler2D mainTexture;
uniform vec4 mainTexturePlace;
uniform float time;
uniform float additive;
uniform float lit;
uniform sampler2DShadow shadowMap;
uniform float shadowTexel;
uniform vec3 toLight;
uniform vec3 keyColor;
uniform vec3 fillColor;
uniform vec3 shadeColor;
uniform vec3 eye;
uniform vec3 lookDirection;
uniform float isPerspective;

out vec4 result;

vec3 worldNormal;

//PAINT

float getLightVisibility(float facing)
{
    if (shadowTexel <= 0.0 || shadowPosition.z >= 1.0)
        return 1.0;
    float reference = shadowPosition.z - 0.0012 - 0.002 * (1.0 - facing);
#ifdef SOFT
    float sum = 0.0;
    for (int y = -1; y <= 1; y++)
        for (int x = -1; x <= 1; x++)
            sum += texture(shadowMap, vec3(shadowPosition.xy + vec2(x, y) * 1.5 * shadowTexel, reference));
    return sum / 9.0;
#else
    return texture(shadowMap, vec3(shadowPosition.xy, reference));
#endif
}

vec3 illuminate(vec3 albedo)
{
    vec3 toEye = mix(-lookDirection, normalize(eye - worldPosition), isPerspective);
    float facing = dot(worldNormal, toLight);
    float visibility = getLightVisibility(max(facing, 0.0));

    // Two soft steps: shade, plain, bright.
    float plain = smoothstep(-0.12, 0.14, facing) * visibility;
    float bright = smoothstep(0.58, 0.82, facing) * visibility;
    vec3 light = mix(shadeColor, vec3(0.93), plain) + keyColor * 0.14 * bright;

    // The sky brightens surfaces that face up; those that face the ground are darker.
    light += fillColor * 0.10 * (0.5 + 0.5 * worldNormal.y) - 0.07 * max(-worldNormal.y, 0.0);

    float away = 1.0 - clamp(dot(worldNormal, toEye), 0.0, 1.0);
    float rim = away * away * away;
    return albedo * light + fillColor * rim * 0.22 * (0.4 + 0.6 * plain) * smoothstep(-0.4, 0.6, worldNormal.y);
}

void main()
{
    worldNormal = normalize(smoothNormal);
    vec4 color = paint(pixelUv * mainTexturePlace.xy + mainTexturePlace.zw, vec4(pixelColor.rgb * pixelColor.a, pixelColor.a));
#ifdef TRIM
    // Above the surface's own color, like icing that has run down a little.
    float along = worldPosition.z + worldPosition.x;
    float drip = trimPlace.y * (1.0 + 0.22 * sin(along * 2.7) + 0.13 * sin(along * 6.1 + 1.0));
    float edge = max(fwidth(trimPlace.x), 1e-4);
    float under = smoothstep(drip + edge, drip - edge, trimPlace.x);
    float shade = smoothstep(drip + 0.16, drip, trimPlace.x) * (1.0 - under);
    color.rgb = mix(color.rgb * (1.0 - 0.16 * shade), pixelTrim.rgb * color.a, under * pixelTrim.a);
#endif
    vec3 shown = mix(color.rgb, illuminate(color.rgb), lit);
    shown = mix(shown, color.rgb * 1.12 + 0.08 * color.a, glow);
    result = vec4(shown, color.a * (1.0 - additive));
}
