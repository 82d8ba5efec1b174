namespace Client.Ui;

/// <summary>Also tells its table OnEnable and OnDisable.</summary>
public class UILuaComponentH : UILuaComponent
{
    protected override void OnEnable() => TryCallLuaFunction("OnEnable");

    protected override void OnDisable() => TryCallLuaFunction("OnDisable");
}

/// <summary>Also calls its table's Update in every frame.</summary>
public class UILuaComponentUpdate : UILuaComponent
{
    private LuaUpdate _funcUpdate;

    public override void OnStart() => _funcUpdate.Bind(lua);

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
public class UILuaComponentUpdateH : UILuaComponentUpdate
{
    protected override void OnEnable() => TryCallLuaFunction("OnEnable");

    protected override void OnDisable() => TryCallLuaFunction("OnDisable");
}
