using Base;
using Client.Player;

namespace CharacterLoop;

/// <summary>A character's entry in the list that the systems update.</summary>
public sealed class Entity : ObjectRecycleableBase<Entity>
{
    /// <summary>True once the character is out of use: systems skip it, and the manager removes it.</summary>
    public bool IsDirty = true;

    public bool _IsInDeleteList;

    public PlayerPhysicsMisc misc = null!;
    public PlayerRootScript controller = null!;

    public override void ctor() => IsDirty = false;

    public override void dtor() => IsDirty = true;
}
