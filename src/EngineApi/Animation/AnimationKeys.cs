using System.Globalization;

namespace EngineApi;

/// <summary>The keys of an animation channel: times with values that are still text.</summary>
internal sealed class AnimationKeys
{
    private enum Interpolation
    {
        Smooth,
        Linear,
        Step,
    }

    private readonly Interpolation _interpolation;
    private readonly Dictionary<(Type, string), AnimationCurve?[]> _curves = [];

    private AnimationKeys(Interpolation interpolation, (float Time, string Value)[] keys)
    {
        _interpolation = interpolation;
        Keys = keys;
    }

    public (float Time, string Value)[] Keys { get; }

    public float End => Keys[^1].Time;

    public static AnimationKeys Parse(string text)
    {
        var interpolation = Interpolation.Smooth;
        foreach (var (prefix, mode) in new[] { ("straight ", Interpolation.Linear), ("jump ", Interpolation.Step) })
        {
            if (text.StartsWith(prefix))
            {
                (interpolation, text) = (mode, text[prefix.Length..]);
            }
        }
        var keys = text.Split(',', StringSplitOptions.TrimEntries).Select(key =>
        {
            var parts = key.Split(' ', 2, StringSplitOptions.TrimEntries);
            return parts.Length == 2 ? (ParseNumber(parts[0]), parts[1]) : throw new FormatException($"expected a time and a value, not \"{key}\"");
        }).ToArray();
        for (var i = 1; i < keys.Length; i++)
        {
            if (keys[i].Item1 < keys[i - 1].Item1)
            {
                throw new FormatException("the keys aren't sorted by time");
            }
        }
        return new AnimationKeys(interpolation, keys);
    }

    /// <summary>
    /// One curve for each number in a value of that type (x, y, z, w or r, g, b, a), or only for the named one; null for numbers that aren't animated.
    /// The curves are shared: don't change them.
    /// </summary>
    public AnimationCurve?[] GetCurves(Type valueType, string componentName)
    {
        if (!_curves.TryGetValue((valueType, componentName), out var curves))
        {
            _curves[(valueType, componentName)] = curves = CreateCurves(valueType, componentName);
        }
        return curves;
    }

    private AnimationCurve?[] CreateCurves(Type valueType, string componentName)
    {
        var curves = new AnimationCurve?[4];
        if (componentName.Length > 0)
        {
            var index = componentName.Length == 1 ? Math.Max("xyzw".IndexOf(componentName[0]), "rgba".IndexOf(componentName[0])) : -1;
            curves[index >= 0 ? index : throw new FormatException($"a {valueType.Name} has no {componentName}")] = ToCurve();
        }
        else if (valueType == typeof(float) || valueType == typeof(int))
        {
            curves[0] = ToCurve();
        }
        else if (valueType != typeof(Color) && !Keys[0].Value.Contains(' '))
        {
            // A single number applies to all components of a vector.
            Array.Fill(curves, ToCurve());
        }
        else
        {
            for (var i = 0; i < 4; i++)
            {
                var at = i;
                curves[i] = ToCurve(text => AnimatedMember.ToNumbers(TemplateValues.Read(valueType, text)!)[at]);
            }
        }
        return curves;
    }

    /// <summary>The curve of one component of the values.</summary>
    private AnimationCurve ToCurve(Func<string, float> read) => _interpolation switch
    {
        Interpolation.Linear => AnimationCurve.Polyline([.. Keys.Select(key => (key.Time, read(key.Value)))]),
        Interpolation.Step => new AnimationCurve([.. Keys.Select(key => new Keyframe(key.Time, read(key.Value), 0, float.PositiveInfinity))]),
        _ => Smooth([.. Keys.Select(key => new Keyframe(key.Time, read(key.Value)))]),
    };

    /// <summary>The curve of plain numbers, which may be followed by their slopes.</summary>
    private AnimationCurve ToCurve()
    {
        if (Keys[0].Value.Split(' ').Length == 1)
        {
            return ToCurve(ParseNumber);
        }
        return new AnimationCurve([.. Keys.Select(key =>
            Array.ConvertAll(key.Value.Split(' ', StringSplitOptions.RemoveEmptyEntries), ParseNumber) is [var value, var before, var after]
            ? new Keyframe(key.Time, value, before, after)
            : throw new FormatException($"expected a value and two slopes, not \"{key.Value}\""))]);
    }

    // Slopes are limited, and 0 at both ends and wherever the value turns back, so that a movement never overshoots its keys.
    private static AnimationCurve Smooth(Keyframe[] keys)
    {
        for (var i = 1; i < keys.Length - 1; i++)
        {
            var (before, current, after) = (keys[i - 1], keys[i], keys[i + 1]);
            if ((current.value - before.value) * (after.value - current.value) > 0)
            {
                var steepest = 3 * Math.Min(Slope(before, current), Slope(current, after));
                var slope = Math.Min(Slope(before, after), steepest) * Math.Sign(after.value - before.value);
                keys[i] = current with { inTangent = slope, outTangent = slope };
            }
        }
        return new AnimationCurve(keys);
    }

    private static float Slope(Keyframe a, Keyframe b) => Math.Abs(b.value - a.value) / Math.Max(b.time - a.time, 1e-5f);

    private static float ParseNumber(string text)
    {
        var value = float.Parse(text, CultureInfo.InvariantCulture);
        return float.IsFinite(value) ? value : throw new FormatException($"\"{text}\" is not a finite number");
    }
}
