using Client.Script;
using EngineApi.Lua;

namespace Client.Ui;

/// <summary>A whole screen or dialog that <see cref="Ui.UIMgr"/> opens and closes. Its table is made from <c>_PANEL_LIST</c>.</summary>
public class UILuaPanel : UILuaBase
{
    /// <summary>Marks the object that holds the parts of a list's rows while they are drawn together.</summary>
    public sealed class BatchRoot : ScriptBehaviour;

    /// <summary>Marks the object that holds one kind of these parts, such as the names of all rows.</summary>
    public sealed class BatchNode : ScriptBehaviour
    {
        public string BatchTag { get; set; } = "";
    }

    private PanelBatching? _batching;

    /// <summary>Panels below it aren't drawn.</summary>
    public bool isFullScreenUI { get; set; }

    /// <summary>A fixed sorting order; with 0 it depends on the panel's place in the stack.</summary>
    public int showOrder { get; set; }

    /// <summary>Whether it contains 3D objects, which need some depth in front of the next panel.</summary>
    public bool is3dPanel { get; set; }

    /// <summary>Its script has failed, and a note has replaced its content.</summary>
    internal bool isBroken { get; private set; }

    private PanelBatching Batching => _batching ??= new PanelBatching(this);

    public override LuaTable? CreateTable() => LuaMgr.ins?.NewUIPanelTable(name);

    /// <summary>Draws the rows of the panel's list part by part, such as all names at once.</summary>
    public void Batch() => Batching.AddAll();

    public void AddBatchComponent(GameObject row) => Batching.Add(row);

    /// <summary>Call it before a row and its parts are destroyed: the rows after it move up.</summary>
    public void RemoveBatchComponent(GameObject row) => Batching.Remove(row);

    /// <summary>Ends the batching of a row, which gets its parts back.</summary>
    public void UnBatchComponent(GameObject row) => Batching.RestoreParts(row);

    /// <summary>Ends the batching of all rows.</summary>
    public void UnBatch() => Batching.RestoreAll();

    protected override void OnScriptFailed()
    {
        isBroken = true;
        BrokenPanel.ReplaceContent(this);
    }
}
