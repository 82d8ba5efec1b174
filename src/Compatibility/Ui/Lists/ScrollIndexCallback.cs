using EngineApi.Lua;

namespace Client.Ui;

/// <summary>Tells a script the index of the list cell that it is on.</summary>
public sealed class ScrollIndexCallback : ScriptBehaviour
{
    private Action<int>? _callback;

    public void SetCallBack(Action<int>? callback) => _callback = callback;

    [LuaHide]
    public void ScrollCellIndex(int index) => _callback?.Invoke(index);
}
