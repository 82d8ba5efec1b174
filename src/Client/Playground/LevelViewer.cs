/*
 * Pages through the configured levels, with one chosen at a time. Start reads their names and
 * shows the first; Update unloads the chosen level on an arrow key and calls Show for its
 * neighbour, and _shown remembers which one to unload next.
 */
using Client.Data;
using Client.MapObjects;
using Client.Multiplayer;

namespace Client.Playground;

/// <summary>Shows one of the game's levels at a time; the left and right arrow keys switch between them.</summary>
public sealed class LevelViewer : ScriptBehaviour
{
    private string[] _levels = [];
    private int _shown;

    [PlaygroundScene("levels", "The levels without fighters; left and right turn the page.")]
    public static void Build()
    {
        ResourcesMgr.EnsureLoaders();
        PlaygroundCamera.Create();
        new GameObject("Match").AddComponent<MultiPlayerMgr>();
        new GameObject("Gallery").AddComponent<LevelViewer>();
    }

    protected override void Start()
    {
        _levels = [.. ConfigLoader.ins!.GetConfig<ConfigScene>()!.Levels.Select(scene => scene.name)];
        Show(0);
    }

    protected override void Update()
    {
        // Both keys in the same frame cancel out to 0.
        var step = (Input.GetKeyDown(KeyCode.RightArrow) ? 1 : 0) - (Input.GetKeyDown(KeyCode.LeftArrow) ? 1 : 0);
        if (step != 0)
        {
            SceneMgr.UnloadLevel(_levels[_shown]);
            // Adding the length keeps the remainder from going negative: with 10 levels, left from
            // 0 gives 9.
            Show((_shown + step + _levels.Length) % _levels.Length);
        }
    }

    private void Show(int level)
    {
        _shown = level;
        // The map can be looked up only once loading has finished, hence the callback.
        SceneMgr.LoadLevelAdditiveAsync(_levels[level]).completed += _ => SceneLevelInfo.GetLatestMapInfo()?.GetComponent<MapSceneRoot>()?.AutoLoadSyncable(null);
    }
}
