using Client.Data;

namespace Client.Maps;

/// <summary>Pieces by what they cost a fight: it decides how many there may be.</summary>
internal enum PieceKind
{
    /// <summary>Cells that join. Most of them collide as a few long boxes.</summary>
    Ground,

    /// <summary>What fighters meet, and the physics in every step.</summary>
    Solid,

    /// <summary>What shoots, pulls or burns without having a body.</summary>
    Gadget,

    /// <summary>What is only looked at.</summary>
    Decor,
}

internal static class PieceKinds
{
    private const int Decoration = 5;
    private const int MostGadgets = 150;

    /// <summary>A thousand garlands, the most costly kind, take five milliseconds of each picture and a second of the way in.</summary>
    private const int MostDecor = 500;

    /// <summary>More than that, and a copy of the map may be too long for the server.</summary>
    private const int MostDecorOfOnesOwn = 2000;

    /// <summary>The most pieces that aren't ground in a map for others.</summary>
    public static int MostThings => MostOf(PieceKind.Solid) + MostOf(PieceKind.Gadget) + MostOf(PieceKind.Decor);

    public static PieceKind KindOf(ComponentConfig component) =>
        TerrainMerge.IsGround(component.id) ? PieceKind.Ground
        : PieceForm.Of(component).IsSolid ? PieceKind.Solid
        : component.IsBackdrop || component.group_id == Decoration ? PieceKind.Decor : PieceKind.Gadget;

    /// <param name="isOwn">Players may build more for themselves than others have to bear.</param>
    public static int MostOf(PieceKind kind, bool isOwn = false) => kind switch
    {
        PieceKind.Ground => DevConfig.MapEditorMaxAllowGridMapObjectNumber,
        PieceKind.Solid => DevConfig.MapEditorMaxAllowMapObjectNumber,
        PieceKind.Gadget => MostGadgets,
        _ => isOwn ? MostDecorOfOnesOwn : MostDecor,
    };
}
