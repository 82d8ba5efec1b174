using Client.Data;

namespace Client.Ai;

/// <summary>One way to behave. Whoever is in it calls <see cref="Update"/> again and again.</summary>
public abstract class FSMState
{
    public int stateID { get; init; }

    public virtual void Initialize(FSMSystem mFSMSystem, StateData? mStateData) { }

    public virtual void DoBeforeEntering() { }

    public virtual void Update() { }

    public virtual void DoBeforeLeaving() { }

    public virtual void Dispose() { }
}
