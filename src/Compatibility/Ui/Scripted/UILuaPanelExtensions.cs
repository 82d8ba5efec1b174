using System.Runtime.CompilerServices;

namespace Client.Ui;

/// <summary>Draws the rows of a list together, for panels of other people.</summary>
public static class UILuaPanelExtensions
{
    /// <summary>Marks the object that holds the parts of a list's rows while they are drawn together.</summary>
    public sealed class BatchRoot : ScriptBehaviour;

    /// <summary>Marks the object that holds one kind of these parts, such as the names of all rows.</summary>
    public sealed class BatchNode : ScriptBehaviour
    {
        public string BatchTag { get; set; } = "";
    }

    private static readonly ConditionalWeakTable<UILuaPanel, PanelBatching> s_batchings = [];

    /// <summary>Draws the rows of the panel's list part by part, such as all names at once.</summary>
    public static void Batch(this UILuaPanel panel) => GetBatching(panel).AddAll();

    public static void AddBatchComponent(this UILuaPanel panel, GameObject row) => GetBatching(panel).Add(row);

    /// <summary>Call it before a row and its parts are destroyed: the rows after it move up.</summary>
    public static void RemoveBatchComponent(this UILuaPanel panel, GameObject row) => GetBatching(panel).Remove(row);

    /// <summary>Ends the batching of a row, which gets its parts back.</summary>
    public static void UnBatchComponent(this UILuaPanel panel, GameObject row) => GetBatching(panel).RestoreParts(row);

    /// <summary>Ends the batching of all rows.</summary>
    public static void UnBatch(this UILuaPanel panel) => GetBatching(panel).RestoreAll();

    private static PanelBatching GetBatching(UILuaPanel panel) => s_batchings.GetValue(panel, static owner => new PanelBatching(owner));
}
