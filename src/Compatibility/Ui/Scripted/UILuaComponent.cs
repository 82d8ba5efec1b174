namespace Client.Ui;

/// <summary>A <see cref="UILuaComponent"/> that also calls its table's OnEnable and OnDisable.</summary>
public class UILuaComponentH : UILuaComponent
{
    protected override void OnEnable() => TryCallLuaFunction("OnEnable");

    protected override void OnDisable() => TryCallLuaFunction("OnDisable");
}

/// <summary>A <see cref="UILuaComponent"/> that also calls its table's Update in every frame.</summary>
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

/// <summary>A <see cref="UILuaComponent"/> that also calls its table's OnEnable, OnDisable and Update.</summary>
public class UILuaComponentUpdateH : UILuaComponentUpdate
{
    protected override void OnEnable() => TryCallLuaFunction("OnEnable");

    protected override void OnDisable() => TryCallLuaFunction("OnDisable");
}
