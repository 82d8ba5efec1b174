using Client.Data;

namespace Client.Maps;

/// <summary>The kinds of pieces by what they cost a fight, which decides how many there may be.</summary>
internal enum PieceKind
{
    /// <summary>Cells that join. Most of them collide as a few long boxes.</summary>
    Ground,

    /// <summary>Pieces with colliders, which cost time in every physics step.</summary>
    Solid,

    /// <summary>Pieces that shoot, pull or burn without a collider.</summary>
    Gadget,

    /// <summary>Pieces that are only looked at.</summary>
    Decor,
}

internal static class PieceKinds
{
    private const int Decoration = 5;

    /// <summary>The most pieces that aren't ground in a map for others.</summary>
    public static int MaxNonGroundPieces => GetMaxPlayed(PieceKind.Solid) + GetMaxPlayed(PieceKind.Gadget) + GetMaxPlayed(PieceKind.Decor);

    public static PieceKind GetKind(ComponentConfig component) =>
        TerrainMerge.IsGround(component.id) ? PieceKind.Ground
        : PieceExtents.Get(component).IsSolid ? PieceKind.Solid
        : component.IsBackdrop || component.group_id == Decoration ? PieceKind.Decor : PieceKind.Gadget;

    /// <summary>
    /// As many as a fight bears, wherever the map comes from. A thousand garlands, the most costly decor, take five milliseconds of each frame and a
    /// second of loading. Of all other pieces, this many take less than one millisecond, since <see cref="PieceFilter"/> limits moving parts.
    /// </summary>
    public static int GetMaxPlayed(PieceKind kind) => kind switch
    {
        PieceKind.Ground => 1000,
        PieceKind.Solid or PieceKind.Gadget => 300,
        _ => 500,
    };

    /// <summary>As many as the editor lets players place. In their own maps they may have more decor than in published ones.</summary>
    public static int GetMaxPlaced(PieceKind kind) => kind switch
    {
        PieceKind.Ground => DevConfig.MapEditorMaxAllowGridMapObjectNumber,
        PieceKind.Solid => DevConfig.MapEditorMaxAllowMapObjectNumber,
        PieceKind.Gadget => 150,
        // More than that, and a copy of the map may be too long for the server.
        _ => 2000,
    };
}
