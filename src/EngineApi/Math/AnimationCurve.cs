/*
 * Evaluates a curve by cubic interpolation between keys sorted by time. The constructor copies and
 * sorts the keys, which the search in Evaluate relies on. Evaluate first lets Wrap move a time
 * outside the keys back into their range, then finds the two keys around it and blends them in
 * Hermite. The factory methods only differ in the keys and tangents they prepare.
 */
namespace EngineApi;

/// <summary>A curve through keys. The keys never change, so curves can be shared.</summary>
public sealed class AnimationCurve
{
    private readonly Keyframe[] _keys;

    public AnimationCurve(params ReadOnlySpan<Keyframe> keys) => _keys = InOrder(keys.ToArray());

    public ReadOnlySpan<Keyframe> keys => _keys;

    public CurveWrap preWrap { get; init; }
    public CurveWrap postWrap { get; init; }

    public static AnimationCurve Constant(float value) => new(new Keyframe(0, value));

    public static AnimationCurve Linear(float timeStart, float valueStart, float timeEnd, float valueEnd) =>
        Polyline((timeStart, valueStart), (timeEnd, valueEnd));

    /// <summary>A curve whose slope is 0 at both ends.</summary>
    public static AnimationCurve EaseInOut(float timeStart, float valueStart, float timeEnd, float valueEnd) =>
        new(new Keyframe(timeStart, valueStart), new Keyframe(timeEnd, valueEnd));

    /// <summary>Straight from point to point. Two points at one time make a jump.</summary>
    public static AnimationCurve Polyline(params (float time, float value)[] points)
    {
        var keys = InOrder(Array.ConvertAll(points, point => new Keyframe(point.time, point.value)));
        for (var i = 1; i < keys.Length; i++)
        {
            var span = keys[i].time - keys[i - 1].time;
            // Points at one time keep their tangents of 0 here, which also avoids a division by
            // zero.
            if (span <= 0) continue;
            var slope = (keys[i].value - keys[i - 1].value) / span;
            keys[i - 1] = keys[i - 1] with { outTangent = slope };
            keys[i] = keys[i] with { inTangent = slope };
        }
        // The constructor sorts again, which changes nothing because the sort is stable.
        return new(keys);
    }

    /// <summary>The same curve, continued differently before and after its keys.</summary>
    public AnimationCurve WithWrap(CurveWrap before, CurveWrap after) => new(_keys) { preWrap = before, postWrap = after };

    public float Evaluate(float time)
    {
        var keys = _keys;
        if (keys.Length == 0) return 0;
        time = Wrap(time, keys[0].time, keys[^1].time);
        if (time < keys[0].time) return keys[0].value;
        // From here on time lies before the last key, so the search below ends without a bounds
        // check.
        if (time >= keys[^1].time) return keys[^1].value;

        // Passes all keys at the same time, so a jump yields its later value and the span given to
        // Hermite is above 0.
        var next = 1;
        while (keys[next].time <= time) next++;
        return Hermite(keys[next - 1], keys[next], time);
    }

    private float Wrap(float time, float start, float end)
    {
        // A time exactly at the end isn't wrapped and gives the last value. For keys from 1 to 3,
        // time 3.5 becomes 1.5 with Loop and 2.5 with PingPong.
        var wrap = time < start ? preWrap : time > end ? postWrap : CurveWrap.Clamp;
        return wrap switch
        {
            CurveWrap.Loop => start + Mathf.Repeat(time - start, end - start),
            CurveWrap.PingPong => start + Mathf.PingPong(time - start, end - start),
            _ => time,
        };
    }

    private static float Hermite(in Keyframe from, in Keyframe to, float time)
    {
        // Infinity in the formula below would give infinite values or NaN.
        if (float.IsInfinity(from.outTangent) || float.IsInfinity(to.inTangent)) return from.value;
        var span = to.time - from.time;
        var t = (time - from.time) / span;
        var rest = 1 - t;
        // The first term eases between the values, the second adds the slopes. If both tangents
        // equal the slope between the keys, the sum is a straight line: at t = 0.25 the parts are
        // 0.15625 and 0.09375 of the rise, together 0.25.
        return from.value + (to.value - from.value) * t * t * (3 - 2 * t)
            + span * t * rest * (from.outTangent * rest - to.inTangent * t);
    }

    /// <summary>Sorts by time and keeps the order of keys with the same time.</summary>
    private static Keyframe[] InOrder(Keyframe[] keys) => [.. keys.OrderBy(key => key.time)];
}
