using Client.Data;

namespace Client.Ai;

/// <summary>A state of a state machine. <see cref="Update"/> is called repeatedly while the state is current.</summary>
public abstract class FSMState
{
    public int stateID { get; init; }

    public virtual void Initialize(FSMSystem mFSMSystem, StateData? mStateData) { }

    public virtual void DoBeforeEntering() { }

    public virtual void Update() { }

    public virtual void DoBeforeLeaving() { }

    public virtual void Dispose() { }
}
