namespace Client.MapObjects;

/// <summary>Functions beside <see cref="SyncableMapObject"/> that the game itself doesn't need.</summary>
public static class SyncableMapObjectExtensions
{
    public static bool HasFlag(int flag, int target) => (flag & target) != 0;

    /// <summary>A number for a position, truncated to tenths of a unit.</summary>
    public static int GetHashablePosObjectId(Vector3 position) => (int)(position.y * 10 + 600) + (int)(position.z * 10 + 600) * 1000;
}
