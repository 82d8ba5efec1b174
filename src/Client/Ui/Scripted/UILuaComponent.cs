using Client.Script;
using EngineApi.Lua;

namespace Client.Ui;

/// <summary>A part of a panel that comes more than once, such as a row of a list. Its table is made from <c>_COMPONENT_LIST</c>.</summary>
public class UILuaComponent : UILuaBase
{
    /// <summary>While they are drawn with those of other rows, they aren't below this object.</summary>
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

/// <summary>Also tells its table OnEnable and OnDisable.</summary>
[Spare]
public class UILuaComponentH : UILuaComponent
{
    protected override void OnEnable() => TryCallLuaFunction("OnEnable");

    protected override void OnDisable() => TryCallLuaFunction("OnDisable");
}

/// <summary>Also calls its table's Update in every frame.</summary>
[Spare]
public class UILuaComponentUpdate : UILuaComponent
{
    private LuaUpdate _funcUpdate;

    public override void OnStart() => _funcUpdate.Keep(lua);

    public virtual void OnUpdate()
    {
    }

    public override void OnRelease()
    {
        _funcUpdate.Release();
        base.OnRelease();
    }

    protected override void Update()
    {
        OnUpdate();
        _funcUpdate.Run(lua);
    }
}

/// <summary>Tells its table OnEnable and OnDisable, and calls its Update.</summary>
[Spare]
public class UILuaComponentUpdateH : UILuaComponentUpdate
{
    protected override void OnEnable() => TryCallLuaFunction("OnEnable");

    protected override void OnDisable() => TryCallLuaFunction("OnDisable");
}
