using Client.Data;

namespace Client.Maps;

/// <summary>Pieces by their cost in a match, which limits their number.</summary>
internal enum PieceCategory
{
    /// <summary>Cells that join. Most of them collide as a few long boxes.</summary>
    Ground,

    /// <summary>Pieces with colliders, which cost time in every physics step.</summary>
    Solid,

    /// <summary>Pieces that shoot, pull or burn without a collider.</summary>
    Gadget,

    /// <summary>Scenery without any effect on the fighters.</summary>
    Decor,
}

internal static class PieceLimits
{
    private const int DecorationGroup = 5;

    /// <summary>The maximum number of pieces other than ground in a published map.</summary>
    public static int MaxNonGroundPieces => GetMaxInMatch(PieceCategory.Solid) + GetMaxInMatch(PieceCategory.Gadget) + GetMaxInMatch(PieceCategory.Decor);

    public static PieceCategory GetCategory(ComponentConfig pieceType) =>
        TerrainMerge.IsGround(pieceType.id) ? PieceCategory.Ground
        : PieceExtents.Get(pieceType).IsSolid ? PieceCategory.Solid
        : pieceType.IsBackdrop || pieceType.group_id == DecorationGroup ? PieceCategory.Decor : PieceCategory.Gadget;

    /// <summary>
    /// The maximum number in a match; a player's own map may have more decor. Decor is limited because a thousand garlands, the most costly kind, would
    /// take five milliseconds of each frame and a second of loading. The maximum numbers of other pieces take less than one millisecond of each frame,
    /// apart from moving parts, which <see cref="PieceFilter"/> limits.
    /// </summary>
    public static int GetMaxInMatch(PieceCategory category) => category switch
    {
        PieceCategory.Ground => 1000,
        PieceCategory.Solid or PieceCategory.Gadget => 300,
        _ => 500,
    };

    /// <summary>The maximum number that the editor allows. Players' own maps may have more decor than published ones.</summary>
    public static int GetMaxPlaced(PieceCategory category) => category switch
    {
        PieceCategory.Ground => DevConfig.MapEditorMaxAllowGridMapObjectNumber,
        PieceCategory.Solid => DevConfig.MapEditorMaxAllowMapObjectNumber,
        PieceCategory.Gadget => 150,
        // More than that, and the map's backup may be too long for the server.
        _ => 2000,
    };
}
