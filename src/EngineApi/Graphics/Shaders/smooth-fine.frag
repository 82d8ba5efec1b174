#version 330 core
// Like "smooth", but for graphics cards: follows each edge to its next steps to find out how much of a pixel lies beyond it. Flat areas take five
// texture samples here, too, but edges up to 22: with software rendering, the whole frame would take nearly twice as long.
uniform sampler2D frame;
uniform vec4 pixel;     // its size, 1 being the whole frame
out vec4 result;

const float FAINTEST = 0.06;    // contrast below which there is no edge
const int FARTHEST = 6;         // pixels along it, each way
const float SPREAD = 0.75;      // how much of what is finer than a pixel goes to its neighbours

float look(vec2 place)
{
    return dot(textureLod(frame, place, 0.0).rgb, vec3(0.3, 0.59, 0.11));
}

void main()
{
    vec2 at = gl_FragCoord.xy * pixel.xy;
    vec2 x = vec2(pixel.x, 0.0);
    vec2 y = vec2(0.0, pixel.y);
    vec3 here = textureLod(frame, at, 0.0).rgb;
    float middle = dot(here, vec3(0.3, 0.59, 0.11));
    float left = look(at - x);
    float right = look(at + x);
    float down = look(at - y);
    float up = look(at + y);
    float contrast = max(middle, max(max(up, down), max(left, right))) - min(middle, min(min(up, down), min(left, right)));
    result = vec4(here, 1.0);
    if (contrast < FAINTEST)
    {
        return;
    }
    float upLeft = look(at + y - x);
    float upRight = look(at + y + x);
    float downLeft = look(at - y - x);
    float downRight = look(at - y + x);

    // Whether the edge is horizontal or vertical, and on which side of this pixel it lies.
    float bendUp = abs(upLeft + downLeft - 2.0 * left) + 2.0 * abs(up + down - 2.0 * middle) + abs(upRight + downRight - 2.0 * right);
    float bendAside = abs(upLeft + upRight - 2.0 * up) + 2.0 * abs(left + right - 2.0 * middle) + abs(downLeft + downRight - 2.0 * down);
    bool lies = bendUp >= bendAside;
    vec2 along = lies ? x : y;
    vec2 across = lies ? y : x;
    float before = lies ? down : left;
    float beyond = lies ? up : right;
    if (abs(before - middle) >= abs(beyond - middle))
    {
        across = -across;
        beyond = before;
    }

    // A sample on the border between the two rows is their mean. The edge is followed in both directions, up to its next step.
    vec2 border = at + across * 0.5;
    float mean = (middle + beyond) * 0.5;
    float enough = abs(beyond - middle) * 0.25;
    vec2 way = vec2(1.0);
    vec2 end = vec2(look(border - along), look(border + along)) - mean;
    for (int i = 1; i < FARTHEST && min(abs(end.x), abs(end.y)) < enough; i++)
    {
        way += vec2(lessThan(abs(end), vec2(enough)));
        end = vec2(look(border - along * way.x), look(border + along * way.y)) - mean;
    }
    // At the nearer step, either this pixel's row ends or the other one; only if this one does, the other colour is blended in.
    float nearer = way.x < way.y ? end.x : end.y;
    float shift = (nearer < 0.0) != (middle < mean) ? 0.5 - min(way.x, way.y) / (way.x + way.y) : 0.0;

    float around = (2.0 * (up + down + left + right) + upLeft + upRight + downLeft + downRight) / 12.0;
    float alone = smoothstep(0.0, 1.0, min(abs(around - middle) / contrast, 1.0));
    result.rgb = textureLod(frame, at + across * max(shift, alone * alone * SPREAD), 0.0).rgb;
}
