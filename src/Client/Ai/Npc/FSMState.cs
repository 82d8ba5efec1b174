using Client.Data;

namespace Client.Ai;

/// <summary>A state of a state machine, which calls <see cref="Update"/> again and again while the state is current.</summary>
public abstract class FSMState
{
    public int stateID { get; init; }

    public virtual void Initialize(FSMSystem mFSMSystem, StateData? mStateData) { }

    public virtual void DoBeforeEntering() { }

    public virtual void Update() { }

    public virtual void DoBeforeLeaving() { }

    public virtual void Dispose() { }
}
