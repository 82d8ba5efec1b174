using System.Numerics;

namespace Wire;

// Types for positions, forces and directions in messages, which only hold values that are possible in a level. The game's own values are clamped, since objects
// may really fly far away; a received value beyond the limits can't come from a valid client, so the message is dropped. The limits are generous: they
// keep out numbers that would break physics, cameras or loops over a distance, and refuse nothing that happens in a game.

/// <summary>A position. Levels end at most 1000 units from the middle; at ten times that distance a float is still precise to a millimeter.</summary>
public readonly record struct NetPosition(Vector3 Value)
{
    public const float MaxComponent = 10_000;

    public Vector3 Value { get; } = ValueLimits.Clamp(Value, MaxComponent);

    public static implicit operator NetPosition(Vector3 value) => new(value);

    public static implicit operator Vector3(NetPosition netPosition) => netPosition.Value;
}

/// <summary>A force or an impulse. Those of the game are far below the limit.</summary>
public readonly record struct NetForce(Vector3 Value)
{
    public const float MaxComponent = 100_000;

    public Vector3 Value { get; } = ValueLimits.Clamp(Value, MaxComponent);

    public static implicit operator NetForce(Vector3 value) => new(value);

    public static implicit operator Vector3(NetForce netForce) => netForce.Value;
}

/// <summary>A direction, usually of length 1.</summary>
public readonly record struct NetDirection(Vector3 Value)
{
    public const float MaxComponent = 1000;

    public Vector3 Value { get; } = ValueLimits.Clamp(Value, MaxComponent);

    public static implicit operator NetDirection(Vector3 value) => new(value);

    public static implicit operator Vector3(NetDirection netDirection) => netDirection.Value;
}

internal static class ValueLimits
{
    /// <summary>The limit for single numbers: no time, hit points or rewards of a match come near it.</summary>
    public const float MaxNumber = 1_000_000;

    public static bool IsWithin(Vector3 value, float max) => Math.Abs(value.X) <= max && Math.Abs(value.Y) <= max && Math.Abs(value.Z) <= max;

    public static Vector3 Clamp(Vector3 value, float max) => IsWithin(value, max) ? value : new(Clamp(value.X, max), Clamp(value.Y, max), Clamp(value.Z, max));

    private static float Clamp(float value, float max) => float.IsNaN(value) ? 0 : Math.Clamp(value, -max, max);
}
