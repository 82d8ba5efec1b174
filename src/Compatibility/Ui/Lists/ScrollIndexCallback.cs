using EngineApi.Lua;

namespace Client.Ui;

/// <summary>For a cell: calls a script with its index.</summary>
public sealed class ScrollIndexCallback : ScriptBehaviour
{
    private Action<int>? _callback;

    public void SetCallBack(Action<int>? callback) => _callback = callback;

    [LuaHide]
    public void ScrollCellIndex(int index) => _callback?.Invoke(index);
}
