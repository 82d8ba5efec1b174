using Client.Script;
using EngineApi.Lua;

namespace Client.Ui;

/// <summary>A reusable part of panels, such as a row of a list. Its table is made from <c>_COMPONENT_LIST</c>.</summary>
public class UILuaComponent : UILuaBase
{
    public override LuaTable? CreateTable() => LuaMgr.ins?.NewUIComponenTable(name);
}
