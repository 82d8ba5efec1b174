/*
 * Keeps the settings of a piece in a typed record, which the base class reaches untyped through
 * Record. A subclass only chooses the record type, and loading a text swaps the whole record
 * instead of filling in its fields.
 */
using System.ComponentModel;
using Client.Maps;

namespace Client.MapEditor;

/// <summary>Settings of a piece in one record. <see cref="UIPanelProperty2"/> shows its fields with their descriptions.</summary>
public abstract class CustomerProperty<T> : CustomerPropertyBase where T : class, new()
{
    [NotCloned] public T serialization = new();

    public sealed override object? Record => serialization;

    /// <summary>
    /// If the text yields null, the current record stays, so loading never leaves serialization
    /// null. After a successful load, a reference taken from Record earlier may point to the old
    /// record.
    /// </summary>
    public sealed override void OnDeseriazlie(string text) => serialization = Serializable.ToObject<T>(text) ?? serialization;
}

// Only pieces from elsewhere have these settings.
public sealed class Prefab37Property : CustomerProperty<MapSerializeData.Prefab37SerializeData>;

public sealed class Prefab40Property : CustomerProperty<MapSerializeData.Prefab40SerializeData>;

public static class MapSerializeData
{
    public sealed class Prefab37SerializeData
    {
        [Description("左")] public Serializable.Vector3? left;
        [Description("右")] public Serializable.Vector3? right;
    }

    public sealed class Prefab40SerializeData
    {
        [Description("可见")] public bool visilbe;
        [Description("半径")] public float radius;
        [Description("宽")] public int width;
        [Description("高")] public int height;
        [Description("高 x")] public int heightxx;
        [Description("高 y")] public int heightyy;
    }
}
