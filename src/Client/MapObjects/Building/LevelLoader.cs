using System.Collections;
using Client.Data;

namespace Client.MapObjects;

/// <summary>
/// Loads a level in addition to those that are already loaded, for matches and for maps that are played without a room: its scene, its map, the ids of its
/// objects, its edges.
/// </summary>
/// <param name="scene">The number of the level in the scene table.</param>
/// <param name="fill">Loads a player's map into the level; the game's own levels already have their maps.</param>
public sealed class LevelLoader(int scene, Action<RuntimeSerialize>? fill = null)
{
    /// <summary>Null until it is loaded, and if it can't be played.</summary>
    public SceneLevelInfo? Level { get; private set; }

    /// <param name="edgeBoxes">The boxes that are moved to the level's edges.</param>
    public IEnumerator Load(EdgeBoxGaming edgeBoxes)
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
        level.GetComponent<MapSceneRoot>()?.AutoLoadSyncable(edgeBoxes);
        Level = level;
    }
}
