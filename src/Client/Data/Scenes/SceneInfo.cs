using Server;

namespace Client.Data;

/// <summary>A scene's number for the battle server, and its name.</summary>
[Serializable]
public sealed class SceneInfo
{
    public int index;
    public string name = "";

    /// <summary>The displayed title; empty to display the name.</summary>
    public string title = "";

    /// <summary>The map document that a built-in level is made from; null for other scenes.</summary>
    public string? map;

    /// <summary>What is played in a level.</summary>
    public LevelKind kind;

    /// <summary>An empty level that a player's map is put into.</summary>
    public bool forUserMaps;

    public string Title => title.Length > 0 ? title : name;
}
