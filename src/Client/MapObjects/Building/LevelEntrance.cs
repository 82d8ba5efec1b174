using System.Collections;
using Client.Data;


namespace Client.MapObjects;

/// <summary>
/// Brings a level up beside those that are there, for matches, runners and test play alike: its scene, the map in it, the numbers of its
/// pieces, its edges.
/// </summary>
/// <param name="scene">Its number in the scene table.</param>
/// <param name="fill">Puts a player's map into it; the game's own levels have theirs already.</param>
public sealed class LevelEntrance(int scene, Action<RuntimeSerialize>? fill = null)
{
    /// <summary>Null until it is there, and for one that can't be played.</summary>
    public SceneLevelInfo? Level { get; private set; }

    /// <param name="field">What the edges of the level move.</param>
    public IEnumerator Open(EdgeBoxGaming field)
    {
        var before = SceneLevelInfo.GetLatestMapInfo();
        yield return SceneMgr.LoadLevelAdditiveAsync(scene);
        if (SceneLevelInfo.GetLatestMapInfo() is not { } level || level == before)
        {
            yield break;
        }
        if (level.SerializeMapInfo.Alive() is { } builder)
        {
            fill?.Invoke(builder);
            if (builder.CurrentSerializeMap is null)
            {
                // Without a map there is nothing to stand on.
                yield return SceneManager.UnloadSceneAsync(level.gameObject.scene!);
                yield break;
            }
        }
        level.GetComponent<MapSceneRoot>()?.AutoLoadSyncable(field);
        Level = level;
    }
}
