using Client.Player;

namespace PhysicsMisc;

/// <summary>One of the parts that make a character move. Its owner calls it when the character is created, started and destroyed.</summary>
public abstract class PhysicsBase
{
    /// <summary>The owner, which also has the other parts.</summary>
    [NotCloned]
    public PlayerPhysicsMisc misc = null!;

    [NotCloned]
    public PlayerRootScript controller = null!;

    public virtual void OnPartCreated() { }

    public virtual void OnPartStarted() { }

    public virtual void OnPartDestroyed() { }
}
