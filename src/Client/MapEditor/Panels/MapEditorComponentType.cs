namespace Client.MapEditor;

/// <summary>The editor's tabs. A tab that offers pieces has the number of their <c>group_id</c>, and is hidden if there are none.</summary>
public enum MapEditorComponentType
{
    /// <summary>No tab yet.</summary>
    Default = -1,
    /// <summary>Checkpoints and finish lines.</summary>
    Script = 1,
    /// <summary>Scenery in the background and foreground.</summary>
    DecorationLayer = 2,
    Ground = 3,
    Platform = 4,
    Decoration = 5,
    Item = 6,
    /// <summary>Pieces that move.</summary>
    Motive = 7,
    /// <summary>Pieces that throw, swing and tip over.</summary>
    Organ = 8,
    /// <summary>Traps.</summary>
    OrganAttack = 9,
    Monster = 10,
    Boss = 11,
    Npc = 12,
    Other = 13,
    /// <summary>Ground: cells that join, platforms and ramps.</summary>
    Grid = 14,
    /// <summary>Loose and breakable pieces.</summary>
    Fragile = 15,
    PlayerPoint = 10001,
    WeaponPoint = 10002,
}
