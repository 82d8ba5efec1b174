/*
 * Loads levels 1 to 8 one after the other and checks that no collider has moved more than 0.1
 * between the loading of its scene and the start of the match.
 */
using Client.MapObjects;
using Client.Match;
using Client.Modes;

namespace Client.Tests.Match;

public sealed class LevelTravelTests : GameTest
{
    /// <summary>Gliders, which are on their way already, are left out.</summary>
    [Fact]
    public void LevelsStandWhereTheyWereBuiltWhenTheyBegin()
    {
        for (var level = 1; level <= 8; level++)
        {
            var built = new Dictionary<Transform, Vector3>();
            void Note(Scene scene, LoadSceneMode mode)
            {
                foreach (var part in scene.GetRootGameObjects().SelectMany(root => root.GetComponentsInChildren<Collider>(true))
                    .Where(part => part.GetComponentInParent<SyncableMapObject>(true) is null).Select(part => part.transform))
                {
                    built[part] = part.position;
                }
            }
            SoloMatch.Next = new(level, Bots: 1);
            Host.Load("GameLobby");
            SceneManager.sceneLoaded += Note;
            Until(() => GameMgr.ins is { GameHasStartForMap: true });
            // The event is static, so a handler left behind would also record the next level.
            SceneManager.sceneLoaded -= Note;
            // Guards against a check that passes because nothing was recorded.
            Assert.True(built.Count > 5);
            Assert.Empty(built.Where(part => part.Key != null && (part.Key.position - part.Value).magnitude > 0.1f)
                .Select(part => $"{level}: {part.Key.name} {part.Value} {part.Key.position}"));
        }
    }
}
