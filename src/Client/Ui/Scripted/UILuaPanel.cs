using Client.Script;
using EngineApi.Lua;

namespace Client.Ui;

/// <summary>A whole screen or dialog that <see cref="Ui.UIMgr"/> opens and closes. Its table is made from <c>_PANEL_LIST</c>.</summary>
public class UILuaPanel : UILuaBase
{
    /// <summary>Marks the object that holds the nodes of a panel's common parts.</summary>
    public sealed class BatchRoot : ScriptBehaviour;

    /// <summary>Marks the node of one kind of common parts.</summary>
    public sealed class BatchNode : ScriptBehaviour
    {
        public string BatchTag { get; set; } = "";
    }

    private PanelBatching? _batching;

    /// <summary>Whatever lies below needn't be drawn.</summary>
    public bool isFullScreenUI { get; set; }

    /// <summary>A fixed place in the drawing order; 0 takes that of the stack.</summary>
    public int showOrder { get; set; }

    /// <summary>It holds solid things, which need room before the next panel.</summary>
    public bool is3dPanel { get; set; }

    /// <summary>Its script has failed, and a note covers it.</summary>
    internal bool isBroken { get; private set; }

    private PanelBatching Batching => _batching ??= new PanelBatching(this);

    public override LuaTable? CreateTable() => LuaMgr.ins?.NewUIPanelTable(name);

    /// <summary>Draws like parts of all rows of the panel's list together.</summary>
    public void Batch() => Batching.AddAll();

    public void AddBatchComponent(GameObject entry) => Batching.Add(entry);

    /// <summary>The rows behind it move up. Its parts go with the row itself.</summary>
    public void RemoveBatchComponent(GameObject entry) => Batching.Remove(entry);

    /// <summary>Gives a row its parts back.</summary>
    public void UnBatchComponent(GameObject entry) => Batching.GiveBack(entry);

    /// <summary>Gives all rows their parts back.</summary>
    public void UnBatch() => Batching.GiveBackAll();

    protected override void OnBroken()
    {
        isBroken = true;
        BrokenPanel.Cover(this);
    }
}
