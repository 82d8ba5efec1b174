using Client.Data;

namespace Client.MapEditor;

/// <summary>A labeled point on the map, such as a start point. It can be moved, but not erased.</summary>
public abstract class MapPoint : MapObjectBase
{
    /// <summary>The number on its label, from 1.</summary>
    public int Order { get; internal set; } = -1;

    public override bool CheckConflict() =>
        !DevConfig.MapEditorDisableAllConflictCheck && MapObjectRoot.ins is { } root
            && OverlapsAny(root.Objects.Where(static other => other is not MapObjectDecorate));

    internal void SetLabel(int order, string text)
    {
        Order = order;
        if (GetComponentInChildren<TextMesh>(true) is { } label)
        {
            label.text = text;
        }
    }
}

/// <summary>A player's start point.</summary>
public sealed class MapObjectSpawnPoint : MapPoint;
