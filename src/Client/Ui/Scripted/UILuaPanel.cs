using Client.Script;
using EngineApi.Lua;

namespace Client.Ui;

/// <summary>A whole screen or dialog that <see cref="Ui.UIMgr"/> opens and closes. Its table is made from <c>_PANEL_LIST</c>.</summary>
public class UILuaPanel : UILuaBase
{
    /// <summary>Panels below it aren't drawn.</summary>
    public bool isFullScreenUI { get; set; }

    /// <summary>A fixed sorting order; with 0 it depends on the panel's place in the stack.</summary>
    public int showOrder { get; set; }

    /// <summary>Whether it contains 3D objects, which need some depth in front of the next panel.</summary>
    public bool is3dPanel { get; set; }

    /// <summary>Its script has failed, and a note has replaced its content.</summary>
    internal bool isBroken { get; private set; }

    public override LuaTable? CreateTable() => LuaMgr.ins?.NewUIPanelTable(name);

    protected override void OnScriptFailed()
    {
        isBroken = true;
        BrokenPanel.ReplaceContent(this);
    }
}
