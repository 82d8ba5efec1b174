using Client.Data;

namespace Client.MapObjects;

/// <summary>
/// Every level starts as the same empty scene, into which a map is built: one of the game's own, which the scene table names, or one that a player
/// has made.
/// </summary>
public static class LevelScenes
{
    private const string LevelTemplate = "Map/Templates/Level.template";

    /// <summary>Registers the table's levels as scenes.</summary>
    public static void Register(ConfigScene table)
    {
        foreach (var scene in table.scenes)
        {
            if (scene.map is { } map)
            {
                SceneManager.Register(scene.name, () => AddEmptyLevel().LoadFromJson(ContentFiles.ReadText(map) ?? ""));
            }
            else if (scene.forUserMaps)
            {
                SceneManager.Register(scene.name, () => AddEmptyLevel());
            }
        }
    }

    /// <summary>Adds an empty level to the scene that is being built, and returns the component that builds a map into it.</summary>
    public static RuntimeSerialize AddEmptyLevel() => Template.Load(LevelTemplate).Instantiate().GetComponent<RuntimeSerialize>()!;
}
