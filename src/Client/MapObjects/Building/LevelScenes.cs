using Client.Data;


namespace Client.MapObjects;

/// <summary>
/// Every level is the same scene with a map document built into it: the game's own levels with those of the scene table, players' levels with
/// theirs.
/// </summary>
public static class LevelScenes
{
    private const string Stage = "Map/Templates/Level.template";

    /// <summary>Makes the levels of the table known under their names.</summary>
    public static void Register(ConfigScene table)
    {
        foreach (var scene in table.scenes)
        {
            if (scene.map is { } map)
            {
                SceneManager.Register(scene.name, () => Build().LoadFromJson(ContentFiles.ReadText(map) ?? ""));
            }
            else if (scene.forUserMaps)
            {
                SceneManager.Register(scene.name, () => Build());
            }
        }
    }

    /// <summary>An empty level in the scene that is being built.</summary>
    public static RuntimeSerialize Build() => Template.Load(Stage).Instantiate().GetComponent<RuntimeSerialize>()!;
}
