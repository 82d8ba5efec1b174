namespace Client.Data;

/// <summary>The table of the scenes that have a number.</summary>
public sealed class ConfigScene : ConfigBase
{
    public List<SceneInfo> scenes = [];

    private Dictionary<int, string>? _sceneNameDict;
    private Dictionary<string, int>? _sceneIndexDict;

    /// <summary>The game's own levels.</summary>
    public IEnumerable<SceneInfo> Levels => scenes.Where(static scene => scene.map is not null);

    /// <summary>-1 for a scene that isn't in the table.</summary>
    public int GetSceneIndex(string name)
    {
        Init();
        return _sceneIndexDict!.GetValueOrDefault(name, -1);
    }

    public string? GetSceneName(int index)
    {
        Init();
        return _sceneNameDict!.GetValueOrDefault(index);
    }

    /// <summary>Builds the look-ups. If two entries share a number or a name, the later one counts.</summary>
    public void Init()
    {
        if (_sceneNameDict is not null)
        {
            return;
        }
        (_sceneNameDict, _sceneIndexDict) = ([], []);
        foreach (var scene in scenes)
        {
            _sceneNameDict[scene.index] = scene.name;
            _sceneIndexDict[scene.name] = scene.index;
        }
    }
}
