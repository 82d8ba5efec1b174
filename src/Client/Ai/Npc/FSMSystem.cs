namespace Client.Ai;

/// <summary>A state machine. The first added state is current at once, but isn't entered by that.</summary>
public class FSMSystem
{
    private readonly Dictionary<int, FSMState> _states = [];

    public FSMState? currentFSMState { get; private set; }

    /// <summary>0 until there is a state.</summary>
    public int currentFSMStateID { get; private set; }

    public virtual void AddState(FSMState? targetFSMState)
    {
        if (targetFSMState is null)
        {
            // "The state to add is null."
            Debug.LogError("添加的状态为空");
            return;
        }
        if (!_states.TryAdd(targetFSMState.stateID, targetFSMState))
        {
            // "This state has already been added."
            Debug.LogError($"已经添加该状态:{targetFSMState.stateID}");
        }
        else if (currentFSMStateID == 0)
        {
            (currentFSMState, currentFSMStateID) = (targetFSMState, targetFSMState.stateID);
        }
    }

    public virtual void DeleteState(int targetStateID, bool isDispose)
    {
        if (targetStateID == 0)
        {
            // "An invalid state can't be removed."
            Debug.LogError("删除无效的状态");
        }
        else if (!_states.Remove(targetStateID, out var state))
        {
            // "There is no such state to remove."
            Debug.LogError($"欲删除不存在的状态:{targetStateID}");
        }
        else if (isDispose)
        {
            state.Dispose();
        }
    }

    /// <summary>Switching to the current state enters it again.</summary>
    public virtual void SwitchState(int targetStateID)
    {
        if (targetStateID == 0)
        {
            // "Can't switch to an invalid state."
            Debug.LogError("切换无效的状态");
            return;
        }
        if (!_states.TryGetValue(targetStateID, out var next))
        {
            // "There is no such state to switch to."
            Debug.LogError($"欲切换不存在的状态:{targetStateID}");
            return;
        }
        currentFSMState?.DoBeforeLeaving();
        (currentFSMState, currentFSMStateID) = (next, targetStateID);
        next.DoBeforeEntering();
    }

    public virtual void Dispose()
    {
        currentFSMState?.DoBeforeLeaving();
        currentFSMState = null;
        foreach (var state in _states.Values)
        {
            state.Dispose();
        }
        _states.Clear();
    }
}
