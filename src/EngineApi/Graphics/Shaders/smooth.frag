#version 330 core
// Blends the pixels along an edge, so that steps look like a line. Cheaper than drawing everything finer: flat areas cost five looks.
uniform sampler2D picture;
uniform vec4 pixel;     // its size, 1 being the whole picture
out vec4 result;

const float FAINTEST = 0.06;    // contrast below which there is no edge
const float FARTHEST = 6.0;     // pixels along it

float lightness(vec3 color)
{
    return dot(color, vec3(0.3, 0.59, 0.11));
}

vec3 look(vec2 place)
{
    return textureLod(picture, place, 0.0).rgb;
}

void main()
{
    ivec2 at = ivec2(gl_FragCoord.xy);
    ivec2 last = textureSize(picture, 0) - 1;
    vec3 here = texelFetch(picture, at, 0).rgb;
    float middle = lightness(here);
    float a = lightness(texelFetch(picture, clamp(at + ivec2(-1, 1), ivec2(0), last), 0).rgb);
    float b = lightness(texelFetch(picture, clamp(at + ivec2(1, 1), ivec2(0), last), 0).rgb);
    float c = lightness(texelFetch(picture, clamp(at + ivec2(-1, -1), ivec2(0), last), 0).rgb);
    float d = lightness(texelFetch(picture, clamp(at + ivec2(1, -1), ivec2(0), last), 0).rgb);
    float darkest = min(middle, min(min(a, b), min(c, d)));
    float lightest = max(middle, max(max(a, b), max(c, d)));
    result = vec4(here, 1.0);
    // Across it the lightness changes most, so the edge runs at a right angle to that.
    vec2 edge = vec2(c + d - a - b, b + d - a - c);
    float flatness = min(abs(edge.x), abs(edge.y)) + max(0.03 * (a + b + c + d), 0.008);
    edge = clamp(edge / flatness, -FARTHEST, FARTHEST) * pixel.xy;
    vec2 place = gl_FragCoord.xy * pixel.xy;
    // A processor that draws takes both ways of an "if" and throws one away; only a loop that none of its pixels enters is left out.
    vec3 near = vec3(0.0);
    vec3 far = vec3(0.0);
    bool isEdge = lightest - darkest >= FAINTEST;
    for (int i = isEdge ? 0 : 2; i < 2; i++)
    {
        vec2 side = i == 0 ? -edge : edge;
        near += 0.5 * look(place + side / 6.0);
        far += 0.25 * look(place + side / 2.0);
    }
    if (!isEdge)
    {
        return;
    }
    far += 0.5 * near;
    float blended = lightness(far);
    // So far along there may be something else.
    result.rgb = blended < darkest || blended > lightest ? near : far;
}
