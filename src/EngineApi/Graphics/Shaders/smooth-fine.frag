#version 330 core
// Like "smooth", but for graphics cards: follows each edge to its next steps to find out how much of a pixel lies beyond it. Flat areas take five
// texture samples here, too, but edges up to 22: with software rendering, the whole frame would take nearly twice as long.
uniform sampler2D frame;
uniform vec4 pixel;     // the size of a pixel, as a fraction of the frame
out vec4 result;

const float MIN_CONTRAST = 0.06;    // contrast below which there is no edge
const int MAX_STEPS = 6;            // pixels along the edge, in each direction
const float DETAIL_BLEND = 0.75;    // how much details finer than a pixel are blended with their neighbors

float luma(vec2 uv)
{
    return dot(textureLod(frame, uv, 0.0).rgb, vec3(0.3, 0.59, 0.11));
}

void main()
{
    vec2 center = gl_FragCoord.xy * pixel.xy;
    vec2 x = vec2(pixel.x, 0.0);
    vec2 y = vec2(0.0, pixel.y);
    vec3 color = textureLod(frame, center, 0.0).rgb;
    float middle = dot(color, vec3(0.3, 0.59, 0.11));
    float left = luma(center - x);
    float right = luma(center + x);
    float down = luma(center - y);
    float up = luma(center + y);
    float contrast = max(middle, max(max(up, down), max(left, right))) - min(middle, min(min(up, down), min(left, right)));
    result = vec4(color, 1.0);
    if (contrast < MIN_CONTRAST)
    {
        return;
    }
    float upLeft = luma(center + y - x);
    float upRight = luma(center + y + x);
    float downLeft = luma(center - y - x);
    float downRight = luma(center - y + x);

    // Whether the edge is horizontal or vertical, and on which side of this pixel it lies.
    float horizontalEdge = abs(upLeft + downLeft - 2.0 * left) + 2.0 * abs(up + down - 2.0 * middle) + abs(upRight + downRight - 2.0 * right);
    float verticalEdge = abs(upLeft + upRight - 2.0 * up) + 2.0 * abs(left + right - 2.0 * middle) + abs(downLeft + downRight - 2.0 * down);
    bool isHorizontal = horizontalEdge >= verticalEdge;
    vec2 along = isHorizontal ? x : y;
    vec2 across = isHorizontal ? y : x;
    float lowSide = isHorizontal ? down : left;
    float edgeSide = isHorizontal ? up : right;
    if (abs(lowSide - middle) >= abs(edgeSide - middle))
    {
        across = -across;
        edgeSide = lowSide;
    }

    // A sample on the border between the two rows is their mean. The edge is followed in both directions, up to its next step.
    vec2 border = center + across * 0.5;
    float mean = (middle + edgeSide) * 0.5;
    float threshold = abs(edgeSide - middle) * 0.25;
    vec2 steps = vec2(1.0);
    vec2 end = vec2(luma(border - along), luma(border + along)) - mean;
    for (int i = 1; i < MAX_STEPS && min(abs(end.x), abs(end.y)) < threshold; i++)
    {
        steps += vec2(lessThan(abs(end), vec2(threshold)));
        end = vec2(luma(border - along * steps.x), luma(border + along * steps.y)) - mean;
    }
    // At the nearer step, either this pixel's row ends or the other one; only if this one does, the other color is blended in.
    float nearerEnd = steps.x < steps.y ? end.x : end.y;
    float shift = (nearerEnd < 0.0) != (middle < mean) ? 0.5 - min(steps.x, steps.y) / (steps.x + steps.y) : 0.0;

    float neighborMean = (2.0 * (up + down + left + right) + upLeft + upRight + downLeft + downRight) / 12.0;
    float detail = smoothstep(0.0, 1.0, min(abs(neighborMean - middle) / contrast, 1.0));
    result.rgb = textureLod(frame, center + across * max(shift, detail * detail * DETAIL_BLEND), 0.0).rgb;
}
