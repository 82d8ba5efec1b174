using System.Numerics;

namespace Wire;

// Types for positions, forces and so on in messages, which can't hold values that no level contains. When the game creates one, it is clamped, since objects
// may really fly far away; a received value beyond the limits can't come from a valid client, so the message is dropped. The limits are generous: they
// keep out numbers that would break physics, cameras or loops over a distance, and refuse nothing that happens in a game.

/// <summary>
/// A position. Levels end some hundred units from the middle, objects that aren't in use are kept at 1000, and whatever falls or flies away is removed long
/// before it has come ten times as far. At that distance a float is still precise to a millimetre.
/// </summary>
public readonly record struct Place(Vector3 Value)
{
    public const float Farthest = 10_000;

    public Vector3 Value { get; } = Measure.Bring(Value, Farthest);

    public static implicit operator Place(Vector3 value) => new(value);

    public static implicit operator Vector3(Place place) => place.Value;
}

/// <summary>A force or a velocity. The heaviest bodies of fighters are thrown with some ten thousand, all others with far less.</summary>
public readonly record struct Push(Vector3 Value)
{
    public const float Strongest = 100_000;

    public Vector3 Value { get; } = Measure.Bring(Value, Strongest);

    public static implicit operator Push(Vector3 value) => new(value);

    public static implicit operator Vector3(Push push) => push.Value;
}

/// <summary>A direction. Mostly of length 1, but in some messages the length means a distance.</summary>
public readonly record struct Way(Vector3 Value)
{
    public const float Longest = 1000;

    public Vector3 Value { get; } = Measure.Bring(Value, Longest);

    public static implicit operator Way(Vector3 value) => new(value);

    public static implicit operator Vector3(Way way) => way.Value;
}

internal static class Measure
{
    /// <summary>The limit for single numbers: no time, hit points or rewards of a match come near it.</summary>
    public const float Largest = 1_000_000;

    public static bool Holds(Vector3 value, float most) => Math.Abs(value.X) <= most && Math.Abs(value.Y) <= most && Math.Abs(value.Z) <= most;

    public static Vector3 Bring(Vector3 value, float most) => Holds(value, most) ? value : new(Bring(value.X, most), Bring(value.Y, most), Bring(value.Z, most));

    private static float Bring(float value, float most) => float.IsNaN(value) ? 0 : Math.Clamp(value, -most, most);
}
