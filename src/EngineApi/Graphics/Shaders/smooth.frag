#version 330 core
// Blends the pixels along an edge, so that steps look like a line. Cheaper than multisampling: flat areas take five texture samples.
uniform sampler2D frame;
uniform vec4 pixel;     // the size of a pixel, as a fraction of the frame
out vec4 result;
#ifdef TOP_ROW_FIRST
layout(origin_upper_left) in vec4 gl_FragCoord;
#endif

const float MIN_CONTRAST = 0.06;    // contrast below which there is no edge
const float MAX_DISTANCE = 1.25;    // pixels along the edge; any farther, eyes and outlines would smear
const float BLEND = 0.6;            // the weight of the pixels along the edge

float lightness(vec3 color)
{
    return dot(color, vec3(0.3, 0.59, 0.11));
}

void main()
{
    ivec2 center = ivec2(gl_FragCoord.xy);
    ivec2 low = max(center - 1, ivec2(0));
    ivec2 high = min(center + 1, textureSize(frame, 0) - 1);
    vec3 original = texelFetch(frame, center, 0).rgb;
    float middle = lightness(original);
    float a = lightness(texelFetch(frame, ivec2(low.x, high.y), 0).rgb);
    float b = lightness(texelFetch(frame, high, 0).rgb);
    float c = lightness(texelFetch(frame, low, 0).rgb);
    float d = lightness(texelFetch(frame, ivec2(high.x, low.y), 0).rgb);
    float darkest = min(middle, min(min(a, b), min(c, d)));
    float lightest = max(middle, max(max(a, b), max(c, d)));
    // The lightness changes most across an edge, so the edge runs at a right angle to that direction.
    vec2 edge = vec2(c + d - a - b, b + d - a - c);
    float flatness = 2.5 * min(abs(edge.x), abs(edge.y)) + max(0.15 * (a + b + c + d), 0.04);
    edge = clamp(edge / flatness, -MAX_DISTANCE, MAX_DISTANCE);
    // Software rendering executes both branches of an "if" and discards one; it only skips a loop that none of its pixels enters.
    vec3 along = vec3(0.0);
    bool isEdge = lightest - darkest >= MIN_CONTRAST;
    for (int i = isEdge ? 0 : 2; i < 2; i++)
    {
        along += 0.5 * textureLod(frame, (gl_FragCoord.xy + (i == 0 ? -edge : edge)) * pixel.xy, 0.0).rgb;
    }
    result = vec4(mix(original, along, isEdge ? BLEND : 0.0), 1.0);
}
