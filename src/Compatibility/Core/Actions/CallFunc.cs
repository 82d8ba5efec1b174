/*
 * Delays a callback: Create stores it on a timed action, and OnExit invokes it unless it is null.
 */
namespace Client.Core;

/// <summary>Calls back when the time is up.</summary>
public sealed class CallFunc : Actions
{
    public VoidFuncVoid? cb;

    public static Actions Create(GameObject target, float time, VoidFuncVoid? callback)
    {
        var action = Add<CallFunc>(target, time);
        action.cb = callback;
        return action;
    }

    public override void OnExit() => cb?.Invoke();
}
