using Client.MapObjects;
using Client.Presentation;

namespace Client.Tests.Maps;

public sealed class MapSceneRootTests : GameTest
{
    private sealed class Part : ScriptBehaviour, ILevelPart
    {
        public LevelPartKind kind;
        public int number;

        public LevelPartKind Kind => kind;

        public void SetLevelNumber(int given) => number = given;

        public void SetLevelRunning(bool running) => enabled = running;

        public void ForgetLevelNumber() => number = 0;
    }

    private sealed class Match : ILevelHost
    {
        public EdgeBoxGaming edgebox_gaming { get; } = new()
        {
            edgebox_left = new GameObject(), edgebox_right = new GameObject(), edgebox_up = new GameObject(), edgebox_down = new GameObject(),
        };

        public SceneLevelBackwardsRenderer? backGround { get; set; }

        public bool GameHasStartForMap => true;

        public bool has_run_game_round_over => false;

        public int resets;

        public void MapSerialized()
        {
        }

        public void ResetCameraEdge() => resets++;
    }

    [Fact]
    public void PartsAreNumberedKindByKindInTheOrderOfTheLevel()
    {
        var root = new GameObject("Level").AddComponent<MapSceneRoot>();
        var parts = new[] { LevelPartKind.MapObject, LevelPartKind.BreakablePiece, LevelPartKind.LooseObject, LevelPartKind.MapObject }.Select(kind =>
        {
            var part = new GameObject().AddComponent<Part>();
            part.transform.SetParent(root.transform);
            part.kind = kind;
            return part;
        }).ToArray();
        parts[0].gameObject.SetActive(false);

        root.AutoLoadSyncable(null);
        root.AutoLoadSyncable(null);
        Assert.Equal([7, 9, 6, 8], parts.Select(part => part.number));
        Assert.Equal(9, MapSceneRoot.CurrentMapDynamicSpawnIdBase);
    }

    [Fact]
    public void ARaceMovesTheEdgesAndTheNextOrdinaryLevelPutsThemBack()
    {
        var match = new Match();
        match.edgebox_gaming.edgebox_left!.transform.position = new Vector3(1, 2, 40);
        match.edgebox_gaming.Capture();
        Enter(match, """{"theme":2,"MapInfoMode":1,"map_parkour":{"edgebox_left":90,"edgebox_down":-5}}""");
        Assert.Equal(new Vector3(1, 2, 90), match.edgebox_gaming.edgebox_left.transform.position);
        Assert.Equal(-5, match.edgebox_gaming.edgebox_down!.transform.position.y);
        Assert.Equal(1, match.resets);
        Enter(match, """{"theme":2}""");
        Assert.Equal(new Vector3(1, 2, 40), match.edgebox_gaming.edgebox_left.transform.position);
    }

    [Fact]
    public void WhatASpawnerMadeGoesWhenItLeavesTheField()
    {
        var match = new Match();
        // The scene has its boxes named the wrong way round.
        match.edgebox_gaming.edgebox_right!.transform.position = new Vector3(0, 0, 20);
        match.edgebox_gaming.edgebox_left!.transform.position = new Vector3(0, 0, -20);
        match.edgebox_gaming.edgebox_up!.transform.position = new Vector3(0, 20, 0);
        match.edgebox_gaming.edgebox_down!.transform.position = new Vector3(0, -20, 0);
        var made = new GameObject("made");
        made.AddComponent<AutoDestroyMapObjectSpawn>().Initialize(0.1f, [1.5f, 1.5f, 0, 0], [], match.edgebox_gaming);
        made.transform.position = new Vector3(0, 0, 17.9f);
        Host.Run(0.3f);
        Assert.True(made != null);
        made!.transform.position = new Vector3(0, 0, 18.1f);
        Host.Run(0.3f);
        Assert.True(made == null);
    }

    private static void Enter(Match match, string json)
    {
        var level = new GameObject("Level").AddComponent<RuntimeSerialize>();
        level.gameObject.AddComponent<SceneLevelInfo>();
        level.LoadFromJson(json);
        level.gameObject.AddComponent<MapSceneRoot>().AutoLoadSyncable(match);
    }
}
