/*
 * Plays a match whose only level first arrives as a map text cut in half, and checks that the game
 * skips this build, asks for the level again and starts on the second one, with the first level
 * not counted as over.
 */
using Client.Data;
using Client.MapObjects;
using Client.Match;

namespace Client.Tests.Maps;

public sealed class LevelLoaderTests : GameTest
{
    [Fact]
    public void SkipsLevelWithDamagedMap()
    {
        var map = ContentFiles.ReadText("levels/islands.json")!;
        MatchSetup.Next = new(Level: 1, Bots: 1, OnlyWatch: true);
        Game.Load("GameLobby");
        // The match has only this level, so the room sends it again.
        var builds = 0;
        // The counter rises before it is compared, so build 1 gets half the text and later builds
        // the whole.
        SceneManager.Register("Islands", () => LevelScenes.AddEmptyLevel().LoadFromJson(++builds == 1 ? map[..(map.Length / 2)] : map));
        RunUntil(() => GameMgr.ins!.GameHasStartForMap);
        Assert.Equal(2, builds);
        Assert.False(GameMgr.ins!.FirstLevelStats.IsFirstLevelOver);
        Assert.NotNull(Assert.Single(Object.FindObjectsOfType<SceneLevelInfo>()).CurrentSerializeMap);
    }
}
