namespace Client.App;

/// <summary>A scene's number for the battle server, and its name.</summary>
[Serializable]
public sealed class SceneInfo
{
    public int index;
    public string name = "";

    /// <summary>The map document that the scene shows, when it is a level; empty for an empty level that a user map is put into.</summary>
    public string? map;
}
