namespace Client.MapObjects;

/// <summary>The kinds of synchronized objects in a level, in the order in which they get their ids.</summary>
public enum SyncableObjectKind
{
    LooseObject,

    /// <summary>An object that carries out the host's commands, like a lift.</summary>
    MapObject,
    PlacedWeapon,
    WallPiece,

    /// <summary>Last, since older versions of the game give mines no ids, and the ids of all other objects must be the same there.</summary>
    Mine,
}

/// <summary>
/// An object of a level that is synchronized between all clients. When a level is loaded, each client assigns the same ids without any message,
/// since all go through the level in the same order.
/// </summary>
public interface ISyncableObject
{
    SyncableObjectKind Kind { get; }

    /// <summary>Sets the object's id in the level, and registers the object under it.</summary>
    void SetId(int number);

    /// <summary>False while its level waits to be played, and once the level or the match has ended.</summary>
    void SetLevelRunning(bool running);

    /// <summary>Removes it from the registered objects. The parts of breakable walls stay registered until the next level.</summary>
    void Unregister();
}
