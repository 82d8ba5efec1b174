using EngineApi.Lua;

namespace Client.Ui;

/// <summary>On a cell of a list: tells a script the cell's index.</summary>
public sealed class ScrollIndexCallback : ScriptBehaviour
{
    private Action<int>? _callback;

    public void SetCallBack(Action<int>? callback) => _callback = callback;

    [LuaHide]
    public void ScrollCellIndex(int index) => _callback?.Invoke(index);
}
