using EngineApi.Lua;

namespace Client.Ui;

/// <summary>On a cell: calls a script with the number of the entry.</summary>
public sealed class ScrollIndexCallback : ScriptBehaviour
{
    private Action<int>? _callback;

    public void SetCallBack(Action<int>? callback) => _callback = callback;

    [LuaHide]
    public void ScrollCellIndex(int index) => _callback?.Invoke(index);
}
