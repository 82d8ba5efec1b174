using System.Numerics;

namespace Wire;

// What a message says about the world, in types that can't hold what no level contains. What is made here is brought within the limits, since the
// things of a game may really fly far away; a message from outside that goes beyond them was written by no honest machine, and is void. The limits
// are generous: they keep out numbers that physics, cameras and loops over a distance can't bear, and refuse nothing that happens in a game.

/// <summary>
/// Where something is. Levels end some hundred units from the middle, things that are put aside stand at 1000, and whatever falls or flies away is
/// gone long before it has come ten times as far. There single numbers still tell millimetres apart.
/// </summary>
public readonly record struct Place(Vector3 Value)
{
    public const float Farthest = 10_000;

    public Vector3 Value { get; } = Measure.Bring(Value, Farthest);

    public static implicit operator Place(Vector3 value) => new(value);

    public static implicit operator Vector3(Place place) => place.Value;
}

/// <summary>A push or a speed. The heaviest bodies of fighters are thrown with some ten thousand, all others with far less.</summary>
public readonly record struct Push(Vector3 Value)
{
    public const float Strongest = 100_000;

    public Vector3 Value { get; } = Measure.Bring(Value, Strongest);

    public static implicit operator Push(Vector3 value) => new(value);

    public static implicit operator Vector3(Push push) => push.Value;
}

/// <summary>Which way something looks, flies or stands. Mostly of length 1, but some say with its length how far they reach.</summary>
public readonly record struct Way(Vector3 Value)
{
    public const float Longest = 1000;

    public Vector3 Value { get; } = Measure.Bring(Value, Longest);

    public static implicit operator Way(Vector3 value) => new(value);

    public static implicit operator Vector3(Way way) => way.Value;
}

internal static class Measure
{
    /// <summary>For single numbers: no clock, no hit points and no reward of a match comes near it.</summary>
    public const float Largest = 1_000_000;

    public static bool Holds(Vector3 value, float most) => Math.Abs(value.X) <= most && Math.Abs(value.Y) <= most && Math.Abs(value.Z) <= most;

    public static Vector3 Bring(Vector3 value, float most) => Holds(value, most) ? value : new(Bring(value.X, most), Bring(value.Y, most), Bring(value.Z, most));

    private static float Bring(float value, float most) => float.IsNaN(value) ? 0 : Math.Clamp(value, -most, most);
}
