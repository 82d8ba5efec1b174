namespace Client.Ui;

/// <summary>A <see cref="UILuaPanel"/> that also calls its table's OnEnable and OnDisable.</summary>
public class UILuaPanelH : UILuaPanel
{
    protected override void OnEnable() => TryCallLuaFunction("OnEnable");

    protected override void OnDisable() => TryCallLuaFunction("OnDisable");
}

/// <summary>Also calls its table's Update in every frame.</summary>
public class UILuaPanelUpdate : UILuaPanel
{
    private LuaUpdate _funcUpdate;

    public override void OnStart() => _funcUpdate.Bind(lua);

    public virtual void OnUpdate()
    {
    }

    public override void OnRelease() => _funcUpdate.Release();

    protected override void Update()
    {
        OnUpdate();
        _funcUpdate.Run(lua);
    }
}

/// <summary>Also calls its table's OnEnable, OnDisable and Update.</summary>
public class UILuaPanelUpdateH : UILuaPanelUpdate
{
    protected override void OnEnable() => TryCallLuaFunction("OnEnable");

    protected override void OnDisable() => TryCallLuaFunction("OnDisable");
}
