using Client.Player;

namespace Client.MapObjects;

/// <summary>An object of the level that weapons can hit: bombs, chains, everything that breaks.</summary>
public abstract class HittableMapObject : SyncableMapObject
{
    /// <summary>Whether it is broken, so that further blasts don't count.</summary>
    public virtual bool hasBeenDestroyed => false;

    /// <summary>Takes one hit. Any client may call it, but only the host's call counts. Blasts have no point of impact and pass an empty hit.</summary>
    public abstract void Calculate(int damage, PlayerRootScript? damager, in RaycastHit hit, Vector3 direction);
}
