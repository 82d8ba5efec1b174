using Client.Data;

namespace Client.App;

/// <summary>The table of the scenes that have a number.</summary>
public sealed class ConfigScene : ConfigBase
{
    public List<SceneInfo> scenes = [];

    private Dictionary<int, string>? sceneNameDict;
    private Dictionary<string, int>? sceneIndexDict;

    /// <summary>The game's own levels.</summary>
    public IEnumerable<SceneInfo> Levels => scenes.Where(static scene => scene.map is not null);

    /// <summary>-1 for a scene that isn't in the table.</summary>
    public int GetSceneIndex(string name)
    {
        Init();
        return sceneIndexDict!.GetValueOrDefault(name, -1);
    }

    public string? GetSceneName(int index)
    {
        Init();
        return sceneNameDict!.GetValueOrDefault(index);
    }

    /// <summary>Builds the look-ups; of two entries with one number or name the later counts.</summary>
    public void Init()
    {
        if (sceneNameDict is not null)
        {
            return;
        }
        (sceneNameDict, sceneIndexDict) = ([], []);
        foreach (var scene in scenes)
        {
            sceneNameDict[scene.index] = scene.name;
            sceneIndexDict[scene.name] = scene.index;
        }
    }
}
