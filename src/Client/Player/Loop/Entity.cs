using Base;
using Client.Player;

namespace CharacterLoop;

/// <summary>A character as the systems of the loop see it.</summary>
public sealed class Entity : ObjectRecycleableBase<Entity>
{
    public enum Type
    {
        Player = 0,
    }

    public GameObject? gameObject;
    public Type type;

    /// <summary>Dead to the systems; the manager takes it out.</summary>
    public bool IsDirty = true;

    public bool _IsInDeleteList;

    public PlayerPhysicsMisc misc = null!;
    public PlayerRootScript controller = null!;

    public override void ctor()
    {
        IsDirty = false;
        gameObject = null;
    }

    public override void dtor()
    {
        IsDirty = true;
        gameObject = null;
    }
}
