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

    /// <summary>The most pieces that aren't ground in a map for others.</summary>
    public static int MostThings => MostOf(PieceKind.Solid) + MostOf(PieceKind.Gadget) + MostOf(PieceKind.Decor);

    public static PieceKind KindOf(ComponentConfig component) =>
        TerrainMerge.IsGround(component.id) ? PieceKind.Ground
        : PieceForm.Of(component).IsSolid ? PieceKind.Solid
        : component.IsBackdrop || component.group_id == Decoration ? PieceKind.Decor : PieceKind.Gadget;

    /// <summary>
    /// As many as a fight bears, wherever the map comes from. A thousand garlands, the most costly decor, take five milliseconds of each picture
    /// and a second of the way in; of all others so many cost less than one, for <see cref="PieceGate"/> counts what moves by itself.
    /// </summary>
    public static int MostOf(PieceKind kind) => kind switch
    {
        PieceKind.Ground => 1000,
        PieceKind.Solid or PieceKind.Gadget => 300,
        _ => 500,
    };

    /// <summary>As many as the editor lets players place. Of decor they may build more for themselves than others have to bear.</summary>
    public static int MostPlaced(PieceKind kind) => kind switch
    {
        PieceKind.Ground => DevConfig.MapEditorMaxAllowGridMapObjectNumber,
        PieceKind.Solid => DevConfig.MapEditorMaxAllowMapObjectNumber,
        PieceKind.Gadget => 150,
        // More than that, and a copy of the map may be too long for the server.
        _ => 2000,
    };
}
