using Client.Script;
using EngineApi.Lua;

namespace Client.Ui;

/// <summary>A reusable part of panels, such as a row of a list. Its table is made from <c>_COMPONENT_LIST</c>.</summary>
public class UILuaComponent : UILuaBase
{
    /// <summary>The parts that are drawn together with those of other rows. While they are batched, they aren't children of this object.</summary>
    private UIBatch[] _batches = [];

    public override LuaTable? CreateTable() => LuaMgr.ins?.NewUIComponenTable(name);

    public override void OnAwake() => _batches = GetComponentsInChildren<UIBatch>(true);

    public override void OnRelease()
    {
        foreach (var part in _batches)
        {
            if (part != null)
            {
                Destroy(part.gameObject);
            }
        }
        _batches = [];
    }
}
