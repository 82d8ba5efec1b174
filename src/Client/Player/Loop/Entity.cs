using Base;
using Client.Player;

namespace CharacterLoop;

/// <summary>A character as the systems of the loop see it.</summary>
public sealed class Entity : ObjectRecycleableBase<Entity>
{
    /// <summary>Dead to the systems; the manager takes it out.</summary>
    public bool IsDirty = true;

    public bool _IsInDeleteList;

    public PlayerPhysicsMisc misc = null!;
    public PlayerRootScript controller = null!;

    public override void ctor() => IsDirty = false;

    public override void dtor() => IsDirty = true;
}
