namespace Client.Data;

/// <summary>The uses of the engine's layers. In a match, Player20 is the layer of the first seat; elsewhere, that of the local player.</summary>
public static class ConstLayers
{
    public const int Default = 0;

    /// <summary>What the camera of the user interface shows.</summary>
    public const int UI = 5;

    /// <summary>Counts as solid despite its name. Our own content has nothing on this layer.</summary>
    public const int Effects = 10;

    /// <summary>Loose objects, such as weapons and crates; the ground is mostly on <see cref="FixedTerrain"/>.</summary>
    public const int Terrain = 13;
    public const int FixedTerrain = 14;
    public const int Player20 = 20;
    public const int Player21 = 21;
    public const int Player22 = 22;
    public const int Player23 = 23;
    public const int Player24 = 24;
    public const int Player25 = 25;
    public const int Player26 = 26;
    public const int Player27 = 27;
    public const int Player28 = 28;
    public const int Player29 = 29;
    public const int Player30 = 30;

    /// <summary>A mask of the layers on which fighters can stand, or behind which they can hide.</summary>
    public const int Solid = 1 << Default | 1 << FixedTerrain | 1 << Terrain | 1 << Effects;
}
