using Client.Player;

namespace Client.MapObjects;

/// <summary>A thing of the level that weapons can hit: bombs, chains, whatever breaks.</summary>
public abstract class HittableMapObject : SyncableMapObject
{
    /// <summary>It has taken all that it can; further hits pass it by.</summary>
    public virtual bool hasBeenDestroyed => false;

    /// <summary>One hit, on any machine. Blasts have no point of impact and hand in an empty one.</summary>
    public abstract void Calculate(int damage, PlayerRootScript? damager, in RaycastHit hit, Vector3 direction);
}
