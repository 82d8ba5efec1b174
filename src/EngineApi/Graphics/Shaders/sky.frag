#version 330 core
in float height;
uniform vec4 lowColor;
uniform vec4 highColor;
out vec4 result;

void main()
{
    vec4 color = mix(lowColor, highColor, smoothstep(0.0, 1.0, height));
    // A grain of noise hides the bands of a wide gradient.
    float grain = fract(sin(dot(gl_FragCoord.xy, vec2(12.9898, 78.233))) * 43758.5453) - 0.5;
    result = vec4((color.rgb + grain / 255.0) * color.a, color.a);
}
