namespace Client.MapEditor;

/// <summary>The editor's tabs. Those with pieces are groups of the table of components.</summary>
public enum MapEditorComponentType
{
    Default = -1,
    Script = 1,
    DecorationLayer = 2,
    Ground = 3,
    Platform = 4,
    Decoration = 5,
    Item = 6,
    Motive = 7,
    Organ = 8,
    OrganAttack = 9,
    Monster = 10,
    Boss = 11,
    Npc = 12,
    Other = 13,
    Grid = 14,
    Fragile = 15,
    PlayerPoint = 10001,
    WeaponPoint = 10002,
}
