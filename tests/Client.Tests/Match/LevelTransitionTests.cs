/*
 * Plays level changes in the running game and checks where things are before, during and after
 * them. Most tests set the static MatchSetup.Next, load the lobby, which reads it, and step the
 * game until GameMgr reports that the level has started. Latecomers are imitated by calling
 * JoinRunningMatch right after loading. Game time passes only while a test runs frames, so a test
 * can hold the game at a chosen moment; only the download test also depends on real time.
 */
using System.Diagnostics;
using System.Net;
using System.Net.Sockets;
using System.Text;
using Client.Data;
using Client.MapObjects;
using Client.Match;
using Client.Multiplayer;
using Client.Player;

namespace Client.Tests.Match;

public sealed class LevelTransitionTests : GameTest
{
    /// <summary>Excludes synchronized objects like sliding platforms, which are already moving.</summary>
    [Fact]
    public void LevelsAreInPlaceWhenMatchStarts()
    {
        for (var level = 1; level <= 8; level++)
        {
            var originalPositions = new Dictionary<Transform, Vector3>();
            void RecordPositions(Scene scene, LoadSceneMode mode)
            {
                // Includes inactive objects, as parts may be switched on later. A transform with
                // several colliders is recorded once.
                foreach (var part in scene.GetRootGameObjects().SelectMany(root => root.GetComponentsInChildren<Collider>(true))
                    .Where(part => part.GetComponentInParent<SyncableMapObject>(true) is null).Select(part => part.transform))
                {
                    originalPositions[part] = part.position;
                }
            }
            MatchSetup.Next = new(level, Bots: 1);
            Game.Load("GameLobby");
            SceneManager.sceneLoaded += RecordPositions;
            RunUntil(() => GameMgr.ins is { GameHasStartForMap: true });
            // The event is static. If the handler stayed, the next level's scene would also be
            // recorded into this round's dictionary.
            SceneManager.sceneLoaded -= RecordPositions;
            // Without enough recorded parts, the next check would pass without having compared
            // anything.
            Assert.True(originalPositions.Count > 5);
            // A dictionary key is never a real null, so the null check leaves out parts which have
            // been destroyed since. Failures are listed as level, name, old and new position.
            Assert.Empty(originalPositions.Where(part => part.Key != null && (part.Key.position - part.Value).magnitude > 0.1f)
                .Select(part => $"{level}: {part.Key.name} {part.Value} {part.Key.position}"));
            // Fighters stand on the ground at once, instead of dropping onto it.
            var (hip, height) = (PlayerRootScript.self!.hipRig, PlayerRootScript.self.hipRig.position.y);
            // The height was taken before these 0.2 seconds, so a fighter that still had to drop
            // would end more than 0.15 lower.
            Game.Run(0.2f);
            Assert.Equal(height, hip.position.y, 0.15f);
        }
    }

    [Fact]
    public void FloatingBlocksRiseWithTheirLevel()
    {
        var level = new GameObject("Level").AddComponent<SceneLevelInfo>();
        var floater = new GameObject("Floater").AddComponent<L7_16_Blocks>();
        floater.transform.SetParent(level.transform, false);
        (floater.upPos, floater.upSpeed, floater.downSpeed) = (new Vector3(0, 3, 0), 1, 1);
        floater.IsActive = false;
        // Prepare moves the level far down, and the inactive floater goes with it as its child.
        level.StartCoroutine(LevelTransition.Prepare(level));
        Game.RunFrames(3);
        Assert.True(level.transform.position.y < -20);

        // The test lifts the level itself, and activates the floater only then. A floater that had
        // kept a world position from below -20 would miss the range from 0 to 3.
        level.transform.position = Vector3.zero;
        floater.IsActive = true;
        Game.Run(8);
        Assert.InRange(floater.transform.position.y, 0, 3);
    }

    /// <summary>Between two levels, fighters may be far outside, for example after a wide level.</summary>
    [Fact]
    public void NobodyDiesDuringLevelChange()
    {
        MatchSetup.Next = new(1, Bots: 1);
        Game.Load("GameLobby");
        RunUntil(static () => GameMgr.ins is { GameHasStartForMap: true });
        Game.Run(1);
        var fighter = GameMgr.ins!.characterAllList[0];
        GameMgr.ins.Levels.RequestNext(0);
        RunUntil(static () => !GameMgr.ins!.GameHasStartForMap);
        Assert.False(DiesOutside());

        RunUntil(static () => GameMgr.ins!.GameHasStartForMap);
        Game.Run(1);
        // The same spot is deadly once the next level has begun. This proves that z = 60 is really
        // outside, and that the fighter survived before only because of the level change.
        Assert.True(DiesOutside());

        bool DiesOutside()
        {
            // Moves the fighter on each call, then runs a few frames to give the game time to
            // notice.
            fighter.MoveHipTo(new Vector3(0, 0, 60));
            Game.RunFrames(3);
            return fighter.info.isNotAlive;
        }
    }

    /// <summary>
    /// Crates lose their colliders at the edges of the level. During a level change these are still the edges of the previous level, which may be in the
    /// middle of a wide new one.
    /// </summary>
    [Fact]
    public void CratesHaveCollidersForLatecomers()
    {
        const int BridgesLevel = 9;
        MatchSetup.Next = new(2, Bots: 1);
        Game.Load("GameLobby");
        GameMgr.ins!.JoinRunningMatch(new LoadMapInfo(BridgesLevel));
        // Waits only until the level is current, not until it starts, so the colliders must be on
        // by then.
        RunUntil(static () => GameMgr.ins!.CurrentLevelIndex == BridgesLevel);
        Assert.All(MultiPlayerMgr.ins!.LooseObjects, static crate => Assert.True(crate.GetComponent<Collider>()!.enabled));
    }

    [Fact]
    public void SlowDownloadSkipsToCurrentLevel()
    {
        const int SceneForUserMaps = 14;
        // Port 0 lets the system choose a free port, which LocalEndpoint then contains.
        using var web = new TcpListener(IPAddress.Loopback, 0);
        web.Start();
        DevConfig.MapDownloadUrl = $"http://{web.LocalEndpoint}/";
        MatchSetup.Next = new(2, Bots: 1);
        Game.Load("GameLobby");
        GameMgr.ins!.JoinRunningMatch(new LoadMapInfo(SceneForUserMaps, 0, 4711));
        // Blocks without running frames, so the download must have been started by the calls
        // above. The answer is held back for the next 6 seconds of game time.
        using var caller = web.AcceptTcpClient();
        Game.Run(6);

        var map = ContentFiles.ReadText("gallery/banquet.json")!;
        // The length has to be counted in bytes, since characters outside ASCII take more than one
        // in UTF-8.
        caller.GetStream().Write(Encoding.UTF8.GetBytes($"HTTP/1.1 200 OK\r\nContent-Length: {Encoding.UTF8.GetByteCount(map)}\r\n\r\n{map}"));
        DevConfig.MapDownloadUrl = "";
        // The download arrives in real time on its own connection, however fast frames are run.
        // Hence the limit is measured with a stopwatch, and each round sleeps briefly.
        for (var elapsed = Stopwatch.StartNew(); GameMgr.ins.CurrentLevelIndex < 0 && elapsed.Elapsed.TotalSeconds < 60;)
        {
            Game.RunFrames();
            Thread.Sleep(1);
        }
        Game.Run(8);
        // The match goes on in level 2, not in the user map's scene 14, and just one level may be
        // left in the scene.
        Assert.Equal(2, GameMgr.ins.CurrentLevelIndex);
        Assert.True(GameMgr.ins.GameHasStartForMap);
        Assert.Single(Object.FindObjectsOfType<SceneLevelInfo>());
        Assert.Empty(Errors);
    }
}
