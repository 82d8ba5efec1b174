using Client.Player;

namespace Client.MapObjects;

/// <summary>An object of the level that reacts to hits by itself, such as a bomb or a chain. Walls and bosses have other components for that.</summary>
public abstract class HittableMapObject : SyncableMapObject
{
    /// <summary>Whether it is broken and further blasts don't count.</summary>
    public virtual bool hasBeenDestroyed => false;

    /// <summary>Takes one hit. Any client may call it, but only the host's call counts. Blasts have no point of impact and pass an empty hit.</summary>
    public abstract void Calculate(int damage, PlayerRootScript? damager, in RaycastHit hit, Vector3 direction);
}
