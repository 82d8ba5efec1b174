/*
 * Runs the game against a GameServer in the same process, while BattleClient objects play the
 * other people in the room. A test reserves a room, lets the other client enter, calls Enter to
 * load the game for OwnUuid, and then alternates scripted messages with WaitFor. Time passes
 * through Step, which runs a frame, moves the server's clock and waits for messages under way.
 * Step pings _pingedClient, so that field must be null before its client is disposed. Seats count
 * from 1 in the order of the reservation, and Fighter finds a fighter by seat. Tests for
 * latecomers first bring a match under way with one of the StartMatch methods.
 */
using System.Diagnostics;
using Client.Ai;
using Client.Cameras;
using Client.Core;
using Client.Data;
using Client.MapObjects;
using Client.Match;
using Client.Modes;
using Client.Multiplayer;
using Client.Net;
using Client.Player;
using Client.Presentation;
using Client.Script;
using Client.Tests.Core;
using Client.Ui;
using Client.Weapons;
using EngineApi.UI;
using Server;
using Server.Tests;
using Wire.Battle;

namespace Client.Tests.Net;

/// <summary>The complete game as one client, a scripted player as the other, and a real server between them.</summary>
public sealed class NetworkRoomTests : GameTest
{
    private const long OwnUuid = 101;
    private const long OtherUuid = 102;
    private const int RaceLevel = 20;

    /// <summary>A level with walls and bombs.</summary>
    private const int WallsLevel = 3;
    private const int WideLevel = 25;
    private const int SecondWideLevel = 9;

    /// <summary>A level where boulders fall from above.</summary>
    private const int BouldersLevel = 2;

    /// <summary>
    /// The server's time moves only when a test advances it, so countdowns and time limits depend
    /// on the number of frames and not on the speed of the computer.
    /// </summary>
    private readonly ServerClock _serverClock = new();
    private readonly GameServer _server;
    /// <summary>
    /// The scripted client that Step pings, or null for none. It doesn't own the client: the test
    /// disposes it, after setting this field to null if more steps follow.
    /// </summary>
    private BattleClient? _pingedClient;

    /// <summary>
    /// Port 0 lets the system choose a free port, and Enter takes the battle port from the server's
    /// options. Only the levels listed here are known to the server, so a new test with another
    /// level must add it.
    /// </summary>
    public NetworkRoomTests() => _server = GameServer.Start(new ServerOptions
    {
        WebPort = 0, BattlePort = 0, GatewayPort = 0, ChatPort = 0, PluginPort = 0, PluginLogPort = 0,
        Levels = [new(1), new(2), new(WallsLevel), new(WideLevel), new(SecondWideLevel), new(RaceLevel, LevelKind.Race)], Clock = _serverClock,
    });

    public override void Dispose()
    {
        // The game is closed while its server still runs. The other way round, it would notice a
        // lost connection during its own shutdown.
        base.Dispose();
        _server.Dispose();
    }

    [Fact]
    public void MatchContinuesWithoutOtherPlayer()
    {
        var room = _server.Rooms.Reserve(new RoomReservation(BattleEntryMode.T1Melee, [new(OtherUuid), new(OwnUuid)]) { Levels = [1, 2] })!;
        using var other = _pingedClient = new BattleClient(_server, OtherUuid);
        other.Enter(room);
        other.Send(new FighterCreated());
        Enter(room);
        WaitFor(() => GameMgr.ins is { IsInLobby: false });
        Assert.Equal(1, other.Receive<LoadLevel>().LevelIndex);
        other.SendLevelLoaded();
        WaitFor(() => GameMgr.ins!.GameHasStartForMap);

        RunOneSecond();

        // The other client is the host: it decides which hits count.
        var (mine, theirs) = (Fighter(2), Fighter(1));
        Assert.True(PlayerRootScript.IsSelf(mine) && !IBattleConnection.Live.IsHost);
        // Seat 2 is hit by seat 1, has 70 health left and lost 30.
        other.Send(new PlayerTakeDamage(2, 1, 70, 30));
        WaitFor(() => mine.health.hp == 70);
        theirs.health.TakeDamage(mine, PlayerHealth.MinDeadlyDamage);
        Assert.Equal(100, theirs.health.hp);

        // The other fighter follows the messages of its client.
        var position = theirs.hipRig.position + new Vector3(0, 0, 1.5f);
        // The fighter moves towards a reported position over several frames, so the same target is
        // repeated, as a real client would do it.
        for (var i = 0; i < 20; i++)
        {
            other.Send(new LocalPlayerStatus(new PlayerStatus(new(position), 0, 0, new(Vector3.forward), AttackState.None, default, default)));
            Step();
        }
        WaitFor(() => Math.Abs(theirs.hipRig.position.z - position.z) < 0.5f);

        // Without that client its fighter becomes a bot, and this client becomes the host.
        _pingedClient = null;
        other.Dispose();
        WaitFor(() => IBattleConnection.Live.IsHost && theirs.IsAI);
        // The position is taken anew, as the bot must now walk more than one unit without any
        // message to steer it.
        position = theirs.hipRig.position;
        WaitFor(() => Vector3.Distance(theirs.hipRig.position, position) > 1);

        // The other player can rejoin, even after another interruption, and plays again from the next level on.
        Assert.Equal(SeatResult.Granted, _server.Rooms.RequestSeat(room.Vid, OtherUuid, out var reserved));
        using (var brief = new BattleClient(_server, OtherUuid))
        {
            brief.Enter(reserved!);
        }
        // The server notices the lost connection on its own threads. The next seat can be
        // requested only after it lists the player as one who may come back.
        WaitFor(() => _server.Rooms.All.Single().RejoinablePlayers.Count == 1);
        Assert.Equal(SeatResult.Granted, _server.Rooms.RequestSeat(room.Vid, OtherUuid, out reserved));
        using var rejoined = _pingedClient = new BattleClient(_server, OtherUuid);
        rejoined.Enter(reserved!);
        WaitFor(() => mine.info.CanTakeDamage && theirs.info.CanTakeDamage);
        // Now this client is the host, so its own hit counts. It leaves one fighter standing,
        // which ends the level and makes the server announce level 2.
        theirs.health.TakeDamage(mine, PlayerHealth.MinDeadlyDamage);
        Game.RunFrames(2);
        Assert.Equal(2, rejoined.Receive<LoadLevel>().LevelIndex);
        rejoined.SendLevelLoaded();
        WaitFor(() => GameMgr.ins!.CurrentLevelIndex == 2 && GameMgr.ins.GameHasStartForMap);
        Assert.True(!theirs.IsAI && theirs.GetComponent<SimpleAI2>() == null);
        // The win of level 1 was counted once, despite the change of host and the two returns.
        Assert.Equal(1, mine.info.king_ids_num);
        Assert.Empty(Errors);
    }

    [Fact]
    public void LastConnectedPlayerFightsBots()
    {
        var room = _server.Rooms.Reserve(new RoomReservation(BattleEntryMode.T1Melee, [new(OtherUuid), new(OwnUuid), new(OtherUuid + 1)]) { Levels = [1, 2] })!;
        // The server no longer waits for the third player, who never connects.
        _server.Rooms.StopExpecting(OtherUuid + 1);
        // The other player leaves at the end of this block, before the match has begun. So seat 1
        // is empty because its player left and seat 3 because nobody came, and both must be filled
        // by bots.
        using (var other = new BattleClient(_server, OtherUuid))
        {
            other.Enter(room);
            Enter(room);
            WaitFor(() => other.HasReceived<PlayerEntered>());
        }
        WaitFor(() => GameMgr.ins!.GameHasStartForMap);
        Assert.Equal([(1, true), (2, false), (3, true)], GameMgr.ins!.Players.Alive.Select(static fighter => (fighter.info.id_in_room, fighter.IsAI)).Order());
        var position = Fighter(3).hipRig.position;
        WaitFor(() => Vector3.Distance(Fighter(3).hipRig.position, position) > 1);
        Assert.Empty(Errors);
    }

    [Fact]
    public void FullRoomIsReported()
    {
        var room = _server.Rooms.Reserve(
            new RoomReservation(BattleEntryMode.CreateRoom, [new(OtherUuid), new(OtherUuid + 1), new(OtherUuid + 2), new(OtherUuid + 3)]))!;
        // This seat is granted while the four others are only expected. They then take all places,
        // so the refusal comes when this client enters and not when it asks for the seat.
        Assert.Equal(SeatResult.Granted, _server.Rooms.RequestSeat(room.Vid, OwnUuid, out var mine));
        var others = room.Seats.Select(seat => new BattleClient(_server, seat.Uuid)).ToList();
        others.ForEach(other => other.Enter(room));
        Enter(mine!);
        // Replaces the script host only after Enter, to record the message that the game shows to
        // the player.
        using var scripts = new FakeScriptHost();
        WaitFor(() => scripts.Calls.Exists(static call => call.Contains("That room is full.")));
        Assert.False(IBattleConnection.Live.IsNetwork);
        others.ForEach(static other => other.Dispose());
    }

    [Fact]
    public void OutdatedProfilesAreSkipped()
    {
        var room = _server.Rooms.Reserve(new RoomReservation(BattleEntryMode.CreateRoom, [new(OtherUuid), new(OwnUuid)]))!;
        using var other = _pingedClient = new BattleClient(_server, OtherUuid);
        other.Enter(room);
        Enter(room);
        // The profiles can be observed only when the other player's fighter exists here.
        WaitFor(() => MultiPlayerMgr.ins?.GetSyncPlayer(1) != null);
        var info = Fighter(1).info;
        for (var i = 1; i <= 1000; i++)
        {
            // All profiles are sent without a frame in between, so the game finds a long queue of
            // them.
            other.Send(new PlayerProfile(OtherUuid, 1, 3, $"name {i}", "", 1, 5, "", 0, [], 9, 1, false, []));
        }
        HashSet<string> seen = [info.base_info_name];
        // Add returns false for a name seen at an earlier check. The wait therefore ends when
        // "name 1000" is found for the second time, and seen has collected each name that was
        // visible at a check until then.
        WaitFor(() => !seen.Add(info.base_info_name) && info.base_info_name == "name 1000");
        // At least the first name and "name 1000" are seen. Up to two more are allowed, for frames
        // that ran while the messages were still arriving; applying each profile in turn would
        // show many more.
        Assert.InRange(seen.Count, 2, 4);
    }

    [Fact]
    public void StatusIsSentWhenDatagramsAreBlocked()
    {
        var room = _server.Rooms.Reserve(new RoomReservation(BattleEntryMode.CreateRoom, [new(OtherUuid), new(OwnUuid)]))!;
        using var other = new BattleClient(_server, OtherUuid);
        other.Enter(room);
        // A loss of 1 drops every datagram, so a status can reach the other client only over the
        // other connection. The setting must be made before Enter opens the connection.
        SocketClient.SimulatedConditions = new NetworkConditions(default, default, Loss: 1);
        try
        {
            Enter(room);
            var since = Stopwatch.GetTimestamp();
            while (!other.HasReceived<RemotePlayerStatus>())
            {
                Assert.True(Stopwatch.GetElapsedTime(since).TotalSeconds < 60);
                Game.RunFrames();
            }
        }
        finally
        {
            // The conditions are static and would otherwise stay in force for the tests that
            // follow.
            SocketClient.SimulatedConditions = default;
        }
    }

    [Fact]
    public void RandomMessagesFromHostDontCrashGame()
    {
        var room = _server.Rooms.Reserve(new RoomReservation(BattleEntryMode.T1Melee, [new(OtherUuid), new(OwnUuid)]) { Levels = [1, 2] })!;
        using var other = _pingedClient = new BattleClient(_server, OtherUuid);
        other.Enter(room);
        other.Send(new FighterCreated());
        Enter(room);
        WaitFor(() => GameMgr.ins is { IsInLobby: false });
        other.Receive<LoadLevel>();
        other.SendLevelLoaded();
        WaitFor(() => GameMgr.ins!.GameHasStartForMap);
        // The number 77 marks the places that are overwritten with 3e38 in the bytes sent. That is
        // a valid float, but too large for a position.
        other.SendWithReplacedValue(new SpawnSnake(40, 1, new(new(0, 77, 77)), new(new(0, 2.7f, 9.8f)), 0, 0), 77, 3e38f);
        RunOneSecond();
        Assert.Empty(Errors);

        var fuzzer = new MessageFuzzer(seed: 2);
        // The connection may close on account of such a message, and the loop then ends early.
        // With a step for every 20 messages, all 1000 take 50 frames.
        for (var i = 0; i < 1000 && other.IsOpen; i++)
        {
            other.SendBytes(fuzzer.Next());
            if (i % 20 == 0)
            {
                Step();
            }
        }
        _pingedClient = null;
        other.Dispose();
        // The game must still be able to take over as host after all these messages.
        WaitFor(() => IBattleConnection.Live.IsHost);
        RunOneSecond();
        Assert.True(Fighter(2).hipRig.position.IsVaild());
    }

    /// <summary>A loading player's client still sends their position in the previous level.</summary>
    [Fact]
    public void LoadingPlayersStandAtTheirSpawnPoint()
    {
        var room = _server.Rooms.Reserve(new RoomReservation(BattleEntryMode.T1Melee, [new(OwnUuid), new(OtherUuid)]) { Levels = [1, 2] })!;
        using var other = _pingedClient = new BattleClient(_server, OtherUuid);
        Enter(room);
        other.Enter(room);
        // A point 15 units below zero, where a fighter would be out of the level. It is sent once
        // before the start and once right after it, as both moments can still bring old positions.
        var abyss = new LocalPlayerStatus(
            new PlayerStatus(new(new Vector3(0, -15, 20)), 0, (byte)MotivationStatus.GoLSide, new(Vector3.forward), AttackState.None, default, default));
        WaitFor(() => GameMgr.ins is { Levels.Stage: LevelStage.Ready });
        other.Send(abyss);
        // The other client never reports the level as loaded, so the match begins while that
        // player still counts as loading.
        WaitFor(() => GameMgr.ins!.GameHasStartForMap);
        other.Send(abyss);
        var position = Fighter(2).hipRig.position;
        RunOneSecond();
        Assert.InRange(Vector3.Distance(position, Fighter(2).hipRig.position), 0, 1);
    }

    [Fact]
    public void RejoinedPlayerSpectatesUntilNextLevel()
    {
        var room = _server.Rooms.Reserve(new RoomReservation(BattleEntryMode.T1Melee, [new(OtherUuid), new(OwnUuid)]) { Levels = [1, 2] })!;
        using var other = _pingedClient = StartMatchAndDisconnect(room);
        // The player has already been in this match, so the server grants the seat again, with new
        // data for entering.
        Assert.Equal(SeatResult.Granted, _server.Rooms.RequestSeat(room.Vid, OwnUuid, out var reserved));
        Enter(reserved!);
        WaitFor(() => GameMgr.ins is { GameHasStartForMap: true } && MultiPlayerMgr.ins!.GetSyncPlayer(2) != null);
        var mine = Fighter(2);
        // Until the next level the player's own fighter is a bot run by the host, and no fighter
        // counts as the local player.
        Assert.True(mine.IsAI && !mine.IsLocalPlayer && PlayerRootScript.self == null);
        var position = mine.hipRig.position + new Vector3(0, 0, 1.5f);
        for (var i = 0; i < 20; i++)
        {
            // The host steers the bot in seat 2, which is this player's fighter. It must follow
            // these messages like any other remote fighter.
            other.Send(new BotStatus(2, new PlayerStatus(new(position), 0, 0, new(Vector3.forward), AttackState.None, default, default)));
            Step();
        }
        WaitFor(() => Math.Abs(mine.hipRig.position.z - position.z) < 0.5f);

        RunOneSecond();
        other.Send(new LoadLevelRequest(SpecialLevelIds.Next, 0, 0));
        other.Receive<LoadLevel>();
        other.SendLevelLoaded();
        // The same fighter object is handed back to the player, so the reference taken as a
        // spectator stays valid in the new level.
        WaitFor(() => PlayerRootScript.self == mine && mine.IsLocalPlayer && GameMgr.ins!.GameHasStartForMap);
        Assert.Empty(Errors);
    }

    [Fact]
    public void LatecomerSeesRemainingWeapons()
    {
        var room = _server.Rooms.Reserve(new RoomReservation(BattleEntryMode.T1Melee, [new(OtherUuid), new(OwnUuid)]) { Levels = [1, 2] })!;
        using var other = _pingedClient = StartMatchAndDisconnect(room);
        // Spawn ids are given in this order from FirstId on: weapon 4 gets FirstId, weapon 2 the
        // next id and weapon 3 the one after it.
        other.Send(new SpawnWeaponRequest([new(4, default), new(2, default), new(3, default)]));
        // Fighter 1 takes the first weapon, so a latecomer must see weapon 4 in that fighter's
        // hand and not on the ground.
        other.Send(new PickUpRequest(1, WeaponRegistry.FirstId));
        Assert.Equal(SeatResult.Granted, _server.Rooms.RequestSeat(room.Vid, OwnUuid, out var reserved));
        Enter(reserved!);
        WaitFor(() => GameMgr.ins is { GameHasStartForMap: true });
        var theirs = Fighter(1);
        Assert.Equal(4, theirs.aggress.WeaponId);

        // The third weapon has expired meanwhile, so the host sends no pose for it.
        var position = new Vector3(0, 6, -10);
        // The message is built by hand with a single pose, for the second weapon. Of the two
        // weapons that nobody holds, only this one may remain.
        var poses = MsgStream.Create(MsgType.UPDATE_TRANSFORM);
        Poses.Add(poses, new Pose(WeaponRegistry.FirstId + 1, new(position), new(Vector3.up)));
        other.SendBytes(poses.Bytes);
        WaitFor(() => MultiPlayerMgr.ins!.LooseWeapons.Count == 1);
        var weapon = MultiPlayerMgr.ins!.LooseWeapons[0].GetComponent<WeaponArmer>()!;
        Assert.Equal((2, WeaponRegistry.FirstId + 1), (weapon.WeaponIndex, weapon.SpawnId));
        Assert.InRange(Vector3.Distance(position, weapon.transform.position), 0, 1);

        // From now on the host sends no pose for this one either.
        for (var i = 0; i < 120; i++)
        {
            other.Send(new Poses([]));
            Step();
        }
        Assert.Empty(MultiPlayerMgr.ins.LooseWeapons);
        Assert.Empty(Errors);
    }

    [Fact]
    public void DestroyedObjectsAreGoneForLatecomer()
    {
        // An upper bound for the ids to try. Not each number belongs to a piece, so the check
        // below keeps only those that are found.
        const int MaxWallPieceId = 200;
        var room = _server.Rooms.Reserve(new RoomReservation(BattleEntryMode.T1Melee, [new(OtherUuid), new(OwnUuid)]) { Levels = [WallsLevel, 2] })!;
        using var other = _pingedClient = StartMatchAndDisconnect(room);
        for (var id = 1; id < MaxWallPieceId; id++)
        {
            other.Send(new BreakWallPiece(id, new(new(0, 0, 40)), 1));
        }
        // The server must know of all broken pieces before the latecomer asks for a seat, or the
        // test would depend on timing.
        other.PingAndWait();
        Assert.Equal(SeatResult.Granted, _server.Rooms.RequestSeat(room.Vid, OwnUuid, out var reserved));
        Enter(reserved!);
        SyncableMapObject[] bombs = [];
        // The condition also plays the host: at each check it sends poses for the objects loaded
        // so far, leaving out the first bomb. A host that sent nothing would make all these
        // objects look destroyed.
        WaitFor(() =>
        {
            SyncableMapObject[] items = [.. MultiPlayerMgr.ins?.MapObjects.Where(static item => item != null && item.SendsPoseContinuously) ?? []];
            // The bombs are remembered from the first check that finds some, so that bombs[0]
            // stays the same object after it is gone. While there are no items the filter below
            // isn't run, and the empty array isn't read.
            bombs = bombs.Length > 0 ? bombs : [.. items.OfType<BombTicker>()];
            // On the host, the first bomb has already exploded.
            other.Send(new Poses([.. items.Where(item => item != bombs[0])
                .Select(static item => new Pose((short)item.id, new(item.transform.position), new(Vector3.up)))]));
            return GameMgr.ins is { GameHasStartForMap: true };
        });
        Step();
        // The array still holds a reference to the bomb. Only the engine's own comparison treats a
        // destroyed object as null, so Assert.Null would fail here.
        Assert.True(bombs[0] == null);
        Assert.All(bombs.Skip(1), static bomb => Assert.True(bomb != null));
        PhysicalBrokenClip[] wallPieces = [.. Enumerable.Range(1, MaxWallPieceId).Select(MultiPlayerMgr.ins!.GetDestroyPiece).OfType<PhysicalBrokenClip>()];
        Assert.NotEmpty(wallPieces);
        Assert.All(wallPieces, static piece => Assert.False(piece.gameObject.activeInHierarchy));
        Assert.Empty(Errors);
    }

    /// <summary>While this client, the host, is disconnected, the match continues with another host, where the changes made here haven't happened.</summary>
    [Fact]
    public void ChangesOfDisconnectedHostAreUndone()
    {
        var room = _server.Rooms.Reserve(new RoomReservation(BattleEntryMode.T1Melee, [new(OwnUuid), new(OtherUuid)]) { Levels = [WallsLevel, 2] })!;
        Enter(room);
        // The other client may connect only when this one has its seat, so that this client
        // becomes the host.
        WaitFor(() => GameMgr.ins is { Members.OwnSeat: > 0 });
        using var other = _pingedClient = new BattleClient(_server, OtherUuid);
        other.Enter(room);
        WaitFor(() => GameMgr.ins is { Levels.Stage: LevelStage.Ready });
        other.SendLevelLoaded();
        WaitFor(() => GameMgr.ins!.GameHasStartForMap);
        RunOneSecond();
        var wallPieces = GetWallPieces();
        // This piece is broken both here and in a message to the server, while the connection
        // still works. It is the only change that must remain at the end.
        MultiPlayerMgr.ins!.SyncGameDestroyPiece(wallPieces[0].SpawnId, Vector3.up, 1);
        IBattleConnection.Live.Send(new BreakWallPiece(wallPieces[0].SpawnId, new(Vector3.up), 1));
        var snapshot = other.Receive<HostSnapshot>();
        WaitForMessages();

        // Only the server's clock moves and the game runs no frames. To the server this client
        // falls silent, until it appoints the other one as host.
        while (!other.HasReceived<HostAssigned>())
        {
            _serverClock.Advance(HeadlessHost.FrameLength);
            other.PingAndWait();
        }
        // The new host describes the level with the snapshot taken before the interruption, so the
        // changes made below are missing from it.
        other.Send(snapshot);
        var (self, itemCount) = (Fighter(1), MultiPlayerMgr.ins.MapObjects.Count);
        // The game has not yet noticed that it is no longer the host. It breaks all pieces,
        // removes a bomb and kills its own fighter, none of which has happened for the new host.
        Array.ForEach(wallPieces, static piece => MultiPlayerMgr.ins!.SyncGameDestroyPiece(piece.SpawnId, Vector3.up, 1));
        MultiPlayerMgr.ins.MapObjects.OfType<BombTicker>().First().Unregister();
        self.health.TakeDamage(null, PlayerHealth.MinDeadlyDamage);
        // The old pieces are destroyed when the level is built again, so a destroyed second piece
        // shows that this has begun. AwaitsLevel then tells that the wait for the level is over.
        WaitFor(() => wallPieces[1] == null && !MultiPlayerMgr.ins!.LateJoin.AwaitsLevel);

        Assert.False(self.info.isNotAlive);
        Assert.Equal(itemCount, MultiPlayerMgr.ins.MapObjects.Count);
        Assert.Equal([.. wallPieces.Select(static piece => piece.SpawnId)], GetWallPieces().Select(static piece => piece.SpawnId));
        // The first piece is inactive and all others are active: false, true, true and so on.
        Assert.Equal([false, .. wallPieces.Skip(1).Select(static _ => true)], GetWallPieces().Select(static piece => piece.gameObject.activeInHierarchy));
        Assert.Empty(Errors);

        static PhysicalBrokenClip[] GetWallPieces() => [.. Enumerable.Range(1, 200).Select(MultiPlayerMgr.ins!.GetDestroyPiece).OfType<PhysicalBrokenClip>()];
    }

    [Fact]
    public void LevelWithDamagedMapIsSkippedByAll()
    {
        var room = _server.Rooms.Reserve(new RoomReservation(BattleEntryMode.T1Melee, [new(OtherUuid), new(OwnUuid)]) { Levels = [1, 2] })!;
        using var other = _pingedClient = new BattleClient(_server, OtherUuid);
        other.Enter(room);
        other.Send(new FighterCreated());
        Enter(room);
        WaitFor(() => GameMgr.ins is { Levels.Stage: LevelStage.Ready });
        Assert.Equal(1, other.Receive<LoadLevel>().LevelIndex);
        // The host reports its level as broken. The server answers with level 2 for everyone,
        // although this client has already loaded level 1 without trouble.
        other.Send(new LoadLevelRequest(SpecialLevelIds.ReplaceBroken, 0, 0));
        Assert.Equal(2, other.Receive<LoadLevel>().LevelIndex);
        other.SendLevelLoaded();
        WaitFor(() => GameMgr.ins is { CurrentLevelIndex: 2, GameHasStartForMap: true });
        // Both fighters must have been carried over into the replacement, each once.
        Assert.Equal(2, GameMgr.ins!.characterWhoIsNotDeath.Count);
        Assert.Empty(Errors);
    }

    /// <summary>First this client is the host. Then it joins late, or loads the level too slowly, and receives its own snapshot.</summary>
    [Theory]
    [InlineData(BattleEntryMode.T1Melee, false)]
    [InlineData(BattleEntryMode.T2V2, false)]
    [InlineData(BattleEntryMode.T1Melee, true)]
    [InlineData(BattleEntryMode.T2V2, true)]
    public async Task LatecomerGetsHostsState(BattleEntryMode mode, bool isSlow)
    {
        // The same reservation is used for two rooms, so the seats and bots in the second match
        // those described by the snapshot from the first.
        var reservation = new RoomReservation(mode, [new(OwnUuid), new(OtherUuid), new(1001, IsBot: true), new(1002, IsBot: true)]) { Levels = [1, 2] };
        var room = _server.Rooms.Reserve(reservation)!;
        StartMatchAsHost(room);
        // The bots are stopped, since any hit after the changes below would alter the state that
        // the test compares.
        GameMgr.ins!.characterAllList.ForEach(static fighter => fighter.GetComponent<SimpleAI2>()?.SetAIState(false));
        ChangeToBossTicker.MakeBoss(Fighter(1));
        Fighter(3).health.TakeDamage(Fighter(1), PlayerHealth.MinDeadlyDamage);
        Fighter(4).health.TakeDamage(null, 30);
        // With this hold nobody can be hurt while the snapshot is on its way, so expected is still
        // the state that it describes.
        GameMgr.ins!.characterAllList.ForEach(static fighter => fighter.info.Invulnerability.Hold(holder: fighter));
        var snapshot = await GetSnapshotForLatecomer(room);
        // A bot may also have hit before it was stopped.
        var expected = GetState();
        // Fighter 4 had 100 health and lost 30, so at most 70 is left.
        Assert.InRange(expected.Health, 1, 70);
        Assert.Equal(1, expected.Deaths);

        room = _server.Rooms.Reserve(reservation)!;
        // A slow client is in the room from the beginning, while a late one comes back after it
        // has left. Both then need the host's snapshot.
        using var host = _pingedClient = isSlow ? StartMatchWhileLoading(room) : StartMatchAndDisconnect(room);
        if (!isSlow)
        {
            JoinLate(room);
        }
        host.Send(snapshot);
        WaitFor(() => GameMgr.ins!.GameHasStartForMap);
        // Seat 3 was defeated in the first room and must be missing in the second, where no hit
        // has been sent.
        Assert.Equal([1, 2, 4], GameMgr.ins!.Players.Alive.Select(static fighter => fighter.info.id_in_room).Order());
        Assert.Equal(expected, GetState());
        // A defeated fighter has a soul only in the team mode.
        Assert.Equal(mode == BattleEntryMode.T2V2, GameMgr.ins!.Rules.Souls?.GetSoul(Fighter(3)) is not null);
        // The slow client takes part with its own fighter, whereas the latecomer spectates until
        // the next level.
        Assert.Equal(isSlow, PlayerRootScript.self != null);
        Assert.Empty(Errors);

        static (int? Boss, float Health, int Score, int Deaths) GetState() =>
            (GameMgr.ins!.BossController?.info.id_in_room, Fighter(4).health.hp, Fighter(1).info.score, Fighter(3).info.death_num);
    }

    [Fact]
    public async Task LatecomerSeesSpawnedObjects()
    {
        var reservation = new RoomReservation(BattleEntryMode.T1Melee, [new(OwnUuid), new(OtherUuid)]) { Levels = [BouldersLevel, 1] };
        var room = _server.Rooms.Reserve(reservation)!;
        StartMatchAsHost(room);
        // Neither the boulders nor the snake may decide the match before the snapshot has been
        // taken.
        GameMgr.ins!.characterAllList.ForEach(static fighter => fighter.info.Invulnerability.Hold(holder: fighter));
        Snakes.Spawn(SnakeSpawnType.Normal, new Vector3(0, 8, 0), Vector3.forward);
        WaitFor(() => Boulder() is not null);
        GameMgr.ins!.BlackHoles.SpawnWithinSeconds(0);
        WaitFor(() => DarkCricleObject.ins is not null);
        // The id is kept because later messages name the boulder by it. The copy in the second
        // room must have the same id to receive its poses.
        var boulderId = Boulder()!.id;
        var snapshot = await GetSnapshotForLatecomer(room);

        room = _server.Rooms.Reserve(reservation)!;
        using var host = _pingedClient = StartMatchAndDisconnect(room);
        JoinLate(room);
        host.Send(snapshot);
        WaitFor(() => GameMgr.ins!.GameHasStartForMap);
        for (var i = 0; i < 60; i++)
        {
            // The host goes on naming the boulder for a second. Without these poses it would be
            // removed as an object that the host no longer has.
            host.Send(new Poses([new Pose((short)boulderId, default, new(Vector3.up))]));
            Step();
        }
        // Exactly one snake: the snapshot must neither lose it nor create it twice.
        Assert.Single(Object.FindObjectsOfType<SnakeRobotController>());
        Assert.NotNull(DarkCricleObject.ins);
        Assert.Equal(boulderId, Boulder()?.id);
        Assert.Empty(Errors);

        static SyncableObject? Boulder() =>
            Array.Find(Object.FindObjectsOfType<SyncableObject>(), static item => item.name.StartsWith("Boulder", StringComparison.Ordinal));
    }

    [Fact]
    public void LatecomerSeesDefeatedFighters()
    {
        var room = _server.Rooms.Reserve(
            new RoomReservation(BattleEntryMode.T1Melee, [new(OtherUuid), new(OwnUuid), new(1001, IsBot: true)]) { Levels = [1, 2] })!;
        using var other = _pingedClient = StartMatchAndDisconnect(room);
        Assert.Equal(SeatResult.Granted, _server.Rooms.RequestSeat(room.Vid, OwnUuid, out var reserved));
        Enter(reserved!);
        // The fighter already exists but the level has not started. The defeat therefore arrives
        // while this client is still loading and must not be undone by the start.
        WaitFor(() => MultiPlayerMgr.ins!.GetSyncPlayer(3) != null);
        // Seat 3 is defeated with 0 health left; attacker 0 is no seat, as seats begin at 1.
        other.Send(new PlayerTakeDamage(3, 0, 0, 0));
        WaitFor(() => GameMgr.ins!.GameHasStartForMap && Fighter(3).info.isNotAlive);
        Assert.Equal(2, GameMgr.ins!.characterWhoIsNotDeath.Count);
        RunOneSecond();
        other.Send(new LoadLevelRequest(SpecialLevelIds.Next, 0, 0));
        other.Receive<LoadLevel>();
        other.SendLevelLoaded();
        WaitFor(() => GameMgr.ins is { CurrentLevelIndex: 2, GameHasStartForMap: true });
        // The defeat counts for one level only, so the next one begins with all three fighters.
        Assert.Equal(3, GameMgr.ins.characterWhoIsNotDeath.Count);
    }

    [Fact]
    public void LatecomerSeesNoFighterOfSpectator()
    {
        const long Watcher = 103;
        var room = _server.Rooms.Reserve(new RoomReservation(BattleEntryMode.CreateRoom, [new(OtherUuid)]) { Levels = [1, 2] })!;
        using var other = _pingedClient = StartMatchOfOther(room);
        Assert.Equal(SeatResult.Granted, _server.Rooms.RequestSeat(room.Vid, Watcher, out var reserved));
        using var watcher = new BattleClient(_server, Watcher);
        // The watcher joins a match that has already begun and therefore has no fighter in this
        // level.
        watcher.Enter(reserved!);

        Assert.Equal(SeatResult.Granted, _server.Rooms.RequestSeat(room.Vid, OwnUuid, out reserved));
        Enter(reserved!);
        WaitFor(() => GameMgr.ins is { GameHasStartForMap: true });
        // Three people are in the room, but only the one who began the level has a fighter.
        // Neither the watcher nor this client may be given one.
        Assert.Equal(1, Assert.Single(GameMgr.ins!.characterAllList).info.id_in_room);

        RunOneSecond();
        other.Send(new LoadLevelRequest(SpecialLevelIds.Next, 0, 0));
        other.Receive<LoadLevel>();
        // From the next level on all three take part.
        WaitFor(() => GameMgr.ins!.characterAllList.Count == 3);
        Assert.Empty(Errors);
    }

    [Fact]
    public void NextHostSpawnsBlackHoleInTime()
    {
        // The setting is static, so it is put back at the end, even if the test fails.
        var period = DevConfig.GameMgrBlackHoleGenerateAfterSeconds;
        DevConfig.GameMgrBlackHoleGenerateAfterSeconds = 12;
        try
        {
            var room = _server.Rooms.Reserve(new RoomReservation(BattleEntryMode.T1Melee, [new(OtherUuid), new(OwnUuid)]) { Levels = [1, 2] })!;
            using var other = _pingedClient = new BattleClient(_server, OtherUuid);
            other.Enter(room);
            other.Send(new FighterCreated());
            Enter(room);
            WaitFor(() => GameMgr.ins is { IsInLobby: false });
            other.Receive<LoadLevel>();
            other.SendLevelLoaded();
            WaitFor(() => GameMgr.ins!.GameHasStartForMap);
            // Seven of the twelve seconds pass under the first host.
            for (var i = 0; i < 7 * 60; i++)
            {
                Step();
            }
            // The bot that replaces the host could otherwise end the level before the black hole
            // is due.
            GameMgr.ins!.characterAllList.ForEach(static fighter => fighter.info.Invulnerability.Hold(holder: fighter));
            _pingedClient = null;
            other.Dispose();
            WaitFor(() => IBattleConnection.Live.IsHost);
            // Six more seconds make 13, just past the 12 that are needed. If the new host began to
            // count from zero, the black hole would come only after about 19 seconds and the test
            // would fail.
            for (var i = 0; i < 6 * 60 && DarkCricleObject.ins is null; i++)
            {
                Step();
            }
            Assert.NotNull(DarkCricleObject.ins);
        }
        finally
        {
            DevConfig.GameMgrBlackHoleGenerateAfterSeconds = period;
        }
    }

    /// <summary><c>TeamMatchTests</c> checks the same scores on the host's own client.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void TeamScoresAreEqualOnAllClients(bool hostLeaves)
    {
        // Seats 1 and 2 are one team, the bots in seats 3 and 4 the other.
        var room = _server.Rooms.Reserve(new RoomReservation(BattleEntryMode.T2V2,
            [new(OtherUuid), new(OwnUuid), new(1001, IsBot: true), new(1002, IsBot: true)])
        { Levels = [1, 2] })!;
        using var other = _pingedClient = new BattleClient(_server, OtherUuid);
        other.Enter(room);
        other.Send(new FighterCreated());
        Enter(room);
        WaitFor(() => GameMgr.ins is { IsInLobby: false });
        other.Receive<LoadLevel>();
        other.SendLevelLoaded();
        WaitFor(() => GameMgr.ins!.GameHasStartForMap);
        RunOneSecond();

        var match = GameMgr.ins!;
        // Seat 3 hits its own teammate, which must not give a point.
        other.Send(new PlayerTakeDamage(4, 3, 0, 100));
        WaitFor(() => Fighter(4).info.isNotAlive);
        other.Send(new PlayerTakeDamage(1, 3, 0, 100));
        WaitFor(() => Fighter(1).info.isNotAlive);
        // Only the defeat of seat 1 counts so far: one point for the second team.
        Assert.Equal((0, 1), (match.team1Score, match.team2Score));
        if (hostLeaves)
        {
            _pingedClient = null;
            other.Dispose();
            WaitFor(() => IBattleConnection.Live.IsHost);
            // As the new host this client decides the last hit itself. The result must be the same
            // as when the old host reports it.
            Fighter(2).health.TakeDamage(Fighter(3), PlayerHealth.MinDeadlyDamage);
        }
        else
        {
            other.Send(new PlayerTakeDamage(2, 3, 0, 100));
        }
        WaitFor(() => !match.IsUndecided);
        // One point each for seats 1 and 2, and three for winning the level, which makes 5.
        Assert.Equal((0, 1 + 1 + 3), (match.team1Score, match.team2Score));
        // The win is credited to fighter 3, who is still standing, and not to the defeated
        // teammate.
        Assert.Equal((1, 0), (Fighter(3).info.king_ids_num, Fighter(4).info.king_ids_num));
        Assert.Empty(Errors);
    }

    [Fact]
    public void LatecomerAtMatchEndSeesWinners()
    {
        var room = _server.Rooms.Reserve(
            new RoomReservation(BattleEntryMode.CreateRoom, [new(OtherUuid)]) { Levels = [1], TimeLimit = TimeSpan.FromSeconds(4) })!;
        using var other = _pingedClient = StartMatchOfOther(room);
        JoinLate(room);
        LuaMgr.ins!.Eval("Events.add('Battle', 'LEVEL_LOADED', function() has_level_loaded = true end)");
        // The whole time limit of four seconds passes at once, while this client may still be
        // loading. The end of the match can thus arrive before the level is there.
        _serverClock.Advance(4);
        WaitFor(() => GameMgr.ins!.has_run_game_round_over);
        // The variable is nil until the event has come, so it is read as a nullable value and
        // compared with true.
        WaitFor(static () => LuaMgr.ins!.luaState!.Get<bool?>("has_level_loaded") == true);
        RunOneSecond();
        Assert.NotNull(VictoryCelebration.ins);
    }

    [Fact]
    public void LatecomerWaitsForFirstLevel()
    {
        var room = _server.Rooms.Reserve(new RoomReservation(BattleEntryMode.CreateRoom, [new(OtherUuid), new(OwnUuid)]))!;
        using var other = _pingedClient = new BattleClient(_server, OtherUuid);
        other.Enter(room);
        other.Send(new FighterCreated());
        other.Send(new StartCustomMatch());
        other.PingAndWait();
        // The countdown of the custom match runs out on the server before this client enters, but
        // no level has been requested yet.
        _serverClock.Advance(8);
        Enter(room);
        WaitFor(() => GameMgr.ins is { Members.OwnSeat: > 0 });
        other.Send(new LoadLevelRequest(SpecialLevelIds.Next, 0, 0));
        WaitFor(() => GameMgr.ins is { Levels.Stage: LevelStage.Ready });
        // The level is loaded but has not begun, so the player's body must be held still and not
        // fall or walk.
        Assert.True(PlayerRootScript.self!.hipRig.isKinematic);
    }

    /// <summary>The street where the players wait must not collide with the level that is built in the same place.</summary>
    [Fact]
    public void BridgesOfFirstLevelStayIntact()
    {
        var room = _server.Rooms.Reserve(new RoomReservation(BattleEntryMode.CreateRoom, [new(OtherUuid), new(OwnUuid)]) { Levels = [SecondWideLevel] })!;
        using var other = _pingedClient = new BattleClient(_server, OtherUuid);
        other.Enter(room);
        other.Send(new FighterCreated());
        Enter(room);
        // The street must really have been built, or the test would pass without the two scenes
        // ever meeting.
        WaitFor(static () => MainCityScene.ins != null);
        other.Send(new StartCustomMatch());
        other.PingAndWait();
        _serverClock.Advance(8);
        other.Send(new LoadLevelRequest(SpecialLevelIds.Next, 0, 0));
        WaitFor(() => GameMgr.ins is { Levels.Stage: LevelStage.Ready });
        // The plank rests at a height of -0.95. A collision with the street would push it out of
        // place by more than the 0.05 allowed here.
        Assert.Equal(-0.95f, MultiPlayerMgr.ins!.LooseObjects.First(static item => item.name == "Plank4").transform.localPosition.y, 0.05f);
    }

    [Fact]
    public void CountdownContinuesWithoutHost()
    {
        var room = _server.Rooms.Reserve(new RoomReservation(BattleEntryMode.CreateRoom, [new(OtherUuid), new(OwnUuid)]))!;
        using (var other = _pingedClient = new BattleClient(_server, OtherUuid))
        {
            other.Enter(room);
            Enter(room);
            WaitFor(() => GameMgr.ins is { Members.OwnSeat: > 0 });
            // Each tick of the countdown leaves its remaining seconds in a global variable, where
            // the test can read them.
            LuaMgr.ins!.Eval("Events.add('battle', 'JoinOrCreateCountDown', function(remaining) seconds = remaining end)");
            other.Send(new StartCustomMatch());
            WaitFor(static () => GameMgr.ins!.CustomRoom.IsStarting);
            // The client is disposed at the end of this block, and the waits after it would ping
            // it.
            _pingedClient = null;
        }
        WaitFor(static () => IBattleConnection.Live.IsHost);
        // Before the first tick the value is null, and a comparison with null is false. So the
        // wait ends only after a tick below five, which the new host must bring about.
        WaitFor(static () => LuaMgr.ins!.luaState!.Get<int?>("seconds") < 5);
    }

    [Fact]
    public void RaceLatecomerSpectatesThenRuns()
    {
        var room = _server.Rooms.Reserve(new RoomReservation(BattleEntryMode.CreateRoom, [new(OtherUuid)]))!;
        using var other = _pingedClient = new BattleClient(_server, OtherUuid);
        other.Enter(room);
        other.Send(new RaceRules());
        other.Send(new FighterCreated());
        other.Send(new StartCustomMatch());
        other.PingAndWait();
        // Eight seconds for the countdown in the waiting room, run as frames although the game
        // isn't in the room yet.
        for (var i = 0; i < 8 * 60; i++)
        {
            Step();
        }
        other.Send(new LoadLevelRequest(SpecialLevelIds.Next, 0, 0));
        other.Receive<LoadLevel>();
        other.SendLevelLoaded();
        other.Receive<BeginCountDown>();
        for (var i = 0; i < 2 * 60; i++)
        {
            Step();
        }
        Assert.Equal(SeatResult.Granted, _server.Rooms.RequestSeat(room.Vid, OwnUuid, out var reserved));
        Enter(reserved!);
        WaitFor(() => GameMgr.ins is { IsInLobby: false });
        // The rules, the round with its scores and the time reach a client that has missed the
        // beginning. The server's own account of the match doesn't hold these values, so the host
        // must tell them.
        other.Send(new RaceRulesChanged(120, 1, 5, false, 7));
        other.Send(new RaceRound(4, [new RaceScore(OtherUuid, 9)]));
        other.Send(new RaceTime(30));
        // The clock must go on from the 30 seconds reported by the host and not start at zero.
        WaitFor(() => ParkourGameMgr.ins is { RoundNum: 4, RoundSeconds: >= 30 and < 60 } && GameMgr.ins!.GameHasStartForMap);
        Assert.True(PlayerRootScript.self == null && BattleCameras.ins!.parkour_mode_viewer);
        Assert.True(Fighter(1).info.CanTakeDamage);

        // A level can't end right after its start.
        RunOneSecond();
        other.Send(new LoadLevelRequest(SpecialLevelIds.Next, 0, 0));
        other.Receive<LoadLevel>();
        other.SendLevelLoaded();
        WaitFor(() => PlayerRootScript.self != null && GameMgr.ins!.GameHasStartForMap && !BattleCameras.ins!.parkour_mode_viewer);
        // The earlier runner keeps the 9 points from the message, and the latecomer enters the
        // table with 0.
        Assert.Equal([(1, 9), (2, 0)], ParkourGameMgr.ins!.Standings.Totals.Select(static total => (total.who.info.id_in_room, total.totalScore)));
        Assert.Empty(Errors);
    }

    [Fact]
    public void RaceRoundIsPlayedWhenHostLeavesBeforeStart()
    {
        var room = _server.Rooms.Reserve(
            new RoomReservation(BattleEntryMode.T1Parkour, [new(OtherUuid), new(OwnUuid), new(1001, IsBot: true)]) { Levels = [RaceLevel, RaceLevel] })!;
        using var other = _pingedClient = new BattleClient(_server, OtherUuid);
        other.Enter(room);
        other.Send(new FighterCreated());
        Enter(room);
        WaitFor(() => GameMgr.ins is { IsInLobby: false });
        other.Receive<LoadLevel>();
        other.SendLevelLoaded();
        WaitFor(() => GameMgr.ins!.GameHasStartForMap);
        // The host reports that the longest round time is reached, which ends round 1.
        other.Send(new RaceTime(DevConfig.ParkourMaxRoundTime));
        WaitFor(() => ParkourGameMgr.ins!.RoundNum == 2);

        other.Send(new LoadLevelRequest(SpecialLevelIds.Next, 0, 0));
        other.Receive<LoadLevel>();
        other.SendLevelLoaded();
        WaitFor(() => other.HasReceived<BeginCountDown>());
        // Forty frames are two thirds of a second, so the host leaves in the middle of the
        // countdown to round 2.
        for (var i = 0; i < 40; i++)
        {
            Step();
        }
        _pingedClient = null;
        other.Dispose();
        WaitFor(() => IBattleConnection.Live.IsHost);
        // This makes sure that the host really left before the start. The next wait then needs
        // this client to finish the countdown as the new host.
        Assert.False(GameMgr.ins!.GameHasStartForMap);
        WaitFor(() => GameMgr.ins!.GameHasStartForMap);
        for (var i = 0; i < 3; i++)
        {
            RunOneSecond();
        }
        // After three seconds round 2 is still being played: the change of host has neither
        // skipped it nor ended it.
        Assert.Equal((2, true), (ParkourGameMgr.ins!.RoundNum, GameMgr.ins!.IsUndecided));
        Assert.Empty(Errors);
    }

    [Fact]
    public void LatecomerSpectatesWideLevel()
    {
        var room = _server.Rooms.Reserve(new RoomReservation(BattleEntryMode.CreateRoom, [new(OtherUuid)]) { Levels = [WideLevel, SecondWideLevel] })!;
        using var other = _pingedClient = StartMatchOfOther(room);
        Assert.Equal(SeatResult.Granted, _server.Rooms.RequestSeat(room.Vid, OwnUuid, out var reserved));
        Enter(reserved!);
        WaitFor(() => SpectatorView.ins is { NowCameraStatusIsAutomaticChange: true });
        // There is no local fighter yet, so the camera follows the only one in the level.
        Assert.Equal(Fighter(1).hip.transform, BattleCameras.ins!.All.First().GetComponent<Follow>()!.target);

        other.Send(new LoadLevelRequest(SpecialLevelIds.Next, 0, 0));
        other.Receive<LoadLevel>();
        // The switch happens when the level is announced, before the other client has loaded it.
        WaitFor(() => SpectatorView.ins is { NowCameraStatusIsAutomaticChange: false });
        other.SendLevelLoaded();
        WaitFor(() => PlayerRootScript.self != null && GameMgr.ins!.GameHasStartForMap);

        // Now the camera follows the local player, regardless of the others.
        GameMgr.ins!.edgebox_gaming.SetLeft(90);
        BattleCameras.ins!.ResetCameraEdge();
        // The fighters are frozen 100 units apart, at -30 and 70. A camera that tried to follow
        // both, or the wrong one, would lose the local player.
        foreach (var fighter in GameMgr.ins.characterAllList)
        {
            fighter.SetFrozen(true);
            fighter.MoveHipTo(new Vector3(0, 3, fighter.IsLocalPlayer ? -30 : 70));
        }
        RunOneSecond();
        RunOneSecond();
        // Viewport coordinates run from 0 at the left edge to 1 at the right, so this range means
        // that the player is in the picture.
        Assert.InRange(Camera.main!.WorldToViewportPoint(PlayerRootScript.self!.hipRig.position).x, 0, 1);
        Assert.Empty(Errors);
    }

    [Fact]
    public void CustomRoomHostSetsRulesAndStarts()
    {
        Enter(_server.Rooms.Reserve(new RoomReservation(BattleEntryMode.CreateRoom, [new(OwnUuid)]))!);
        WaitFor(() => GameMgr.ins is { Setup.FightRules: not null });
        // Waiting players can run to the end of the town without dying.
        Fighter(1).MoveHipTo(new Vector3(0, 1, 20));
        // Each body of the fighter gets the speed, since a single one would be held back by the
        // others attached to it.
        foreach (var body in Fighter(1).allRigidbodies)
        {
            body.velocity = new Vector3(0, 0, 10);
        }
        RunOneSecond();
        Assert.False(Fighter(1).info.isNotAlive);
        GameMgr.ins!.CustomRoom.SendRules(
            new GamingNormalSettings(GamingMapPackage.Official, GamingNormalSettings.ByLevels, 3, KillGotScore: 2, KingGotScore: 5, RoomOpen: true),
            sendToServer: true);

        Assert.Equal(SeatResult.Granted, _server.Rooms.RequestSeat(PublicData.ins.room_vid, OtherUuid, out var room));
        using var other = _pingedClient = new BattleClient(_server, OtherUuid);
        // The recorder is in place before the other player enters, because the call is made only
        // once on arrival.
        using (var scripts = new FakeScriptHost())
        {
            other.Enter(room!);
            other.Send(new FighterCreated());
            WaitFor(() => GameMgr.ins.characterAllList.Count == 2);
            Assert.Contains($"ui.GameMgr_PlayerIn({OtherUuid})", scripts.Calls);
        }
        Assert.Equal((2, 5), other.Receive<NormalRulesChanged>() is var rules ? (rules.KillScore, rules.KingScore) : default);
        Assert.Equal(2, GameMgr.ins.characterAllList.Select(static fighter => fighter.info.myColor).Distinct().Count());

        GameMgr.ins.CustomRoom.SendStart();
        WaitFor(() => !GameMgr.ins.IsInLobby);
        other.Receive<LoadLevel>();
        other.SendLevelLoaded();
        WaitFor(() => GameMgr.ins!.GameHasStartForMap);
        RunOneSecond();
        using (var scripts = new FakeScriptHost())
        {
            // This hit is both a kill and the end of the level, as only two fighters are there.
            Fighter(2).health.TakeDamage(Fighter(1), PlayerHealth.MinDeadlyDamage);
            Game.RunFrames(2);
            Assert.Contains($"uib.PlayerKingScore({OwnUuid},{Fighter(1).info.base_info_name},5)", scripts.Calls);
        }
        // Two points for the kill and five for winning the level, as set in the rules above, and
        // not the default values.
        Assert.Equal(2 + 5, Fighter(1).info.score);
        Assert.Empty(Errors);
    }

    [Fact]
    public void NewNameIsSentToRoom()
    {
        var room = _server.Rooms.Reserve(new RoomReservation(BattleEntryMode.CreateRoom, [new(OtherUuid), new(OwnUuid)]))!;
        using var other = _pingedClient = new BattleClient(_server, OtherUuid);
        other.Enter(room);
        Enter(room);
        WaitFor(static () => PlayerRootScript.self != null);
        LuaMgr.ins!.Eval("Online.rename('Ada')");
        // The label over the player's own head changes at once, without a frame or an answer from
        // the server.
        Assert.Equal("Ada", PlayerRootScript.self!.GetComponentInChildren<HeadIcon>(true)!.myTextName!.text);
        // Profiles with the former name may still be in the queue, so they are received one after
        // the other until the new name comes.
        WaitFor(() => other.Receive<PlayerProfile>().Name.Value == "Ada");
        Assert.Empty(Errors);
    }

    [Fact]
    public void RulesDontCarryOverToNextMatch()
    {
        const int AsRace = 0;
        // Only the room's number is kept. Each match asks for a seat again under this number, like
        // players who come back to the same room.
        var vid = _server.Rooms.Reserve(new RoomReservation(BattleEntryMode.CreateRoom, [new(OwnUuid)]))!.Vid;
        // Covers all transitions between fights and races; a fight is identified by the points for a kill.
        foreach (var killPoints in (int[])[1, 2, AsRace, AsRace, 1])
        {
            Assert.Equal(SeatResult.Granted, _server.Rooms.RequestSeat(vid, OwnUuid, out var room));
            Enter(room!);
            WaitFor(static () => UIMgr.ins!.activePanelLst.Exists(static panel => panel.name == "UIPanelBattleLobbyJoinOrCreateRoom"));
            RunOneSecond();
            var start = GameObject.Find("UIPanelBattleLobbyJoinOrCreateRoom/Window/Start")!.GetComponent<Button>()!;
            Assert.False(start.interactable, "Alone there is nothing to win.");
            Assert.True(UIRecordScreen.ins!.m_RecordBtn!.gameObject.activeSelf);
            var match = GameMgr.ins!;
            if (killPoints == AsRace)
            {
                match.CustomRoom.SendRules(new GamingParkourSettings(120, EnableRevivePoint: true, ReviveTime: 1, RoomOpen: true, 2), sendToServer: true);
            }
            else
            {
                match.CustomRoom.SendRules(
                    new GamingNormalSettings(GamingMapPackage.Official, GamingNormalSettings.ByLevels, 3, killPoints, 5, RoomOpen: true),
                    sendToServer: true);
            }
            Assert.Equal(SeatResult.Granted, _server.Rooms.RequestSeat(vid, OtherUuid, out room));
            using var other = _pingedClient = new BattleClient(_server, OtherUuid);
            other.Enter(room!);
            other.Send(new FighterCreated());
            // The button becomes usable only when a second fighter has arrived.
            WaitFor(() => start.interactable);
            match.CustomRoom.SendStart();
            WaitFor(() => !match.IsInLobby);
            other.Receive<LoadLevel>();
            other.SendLevelLoaded();
            WaitFor(() => match.GameHasStartForMap);
            RunOneSecond();
            WaitFor(() => match.characterAllList.TrueForAll(static fighter => fighter.info.CanTakeDamage));
            var winner = match.characterAllList.Find(PlayerRootScript.IsSelf)!;
            // The same deadly hit is used in both kinds of match, so the result shows which rules
            // are in force.
            match.characterAllList.Find(fighter => fighter != winner)!.health.TakeDamage(winner, PlayerHealth.MinDeadlyDamage);
            Game.RunFrames(2);
            // In a fight the hit ends the level and gives the points for the kill plus 5, so 6 or
            // 7. In a race it gives 1 point and the round goes on.
            Assert.Equal((killPoints == AsRace, killPoints == AsRace ? 1 : killPoints + 5), (match.IsUndecided, winner.info.score));
            // The client is disposed at the end of each pass, while the next one goes on stepping
            // the game.
            _pingedClient = null;
        }
        Assert.Empty(Errors);
    }

    /// <summary>
    /// Seats count from 1. The call fails if the seat has no fighter yet, so tests first wait for
    /// the match or for GetSyncPlayer.
    /// </summary>
    private static PlayerRootScript Fighter(int seat) => MultiPlayerMgr.ins!.GetSyncPlayer(seat)!.GetComponent<PlayerRootScript>()!;

    /// <summary>
    /// Loads the game as OwnUuid for a room that has a seat for that player; without such a seat,
    /// First throws. The identity, the connection data and the match setup must be in place before
    /// the scene is loaded. The method returns before the player has joined, so callers wait for
    /// what they need.
    /// </summary>
    private void Enter(ReservedRoom room)
    {
        StaticData.SetUUID($"{OwnUuid}");
        StaticData.ClearAIData();
        PublicData.SetBaseData("127.0.0.1", _server.Options.BattlePort, room.Rid, room.Vid, room.Seats.First(static seat => seat.Uuid == OwnUuid).Token);
        MatchSetup.Next = MatchSetup.ForRoom(room.Vid, GameModes.Find(room.Mode)!);
        Game.Load("GameLobby");
    }

    /// <summary>Starts a match with the other player as the host, and disconnects this client's player after the first level has begun.</summary>
    private BattleClient StartMatchAndDisconnect(ReservedRoom room)
    {
        // The caller owns the returned client and has to dispose it.
        var other = new BattleClient(_server, OtherUuid);
        other.Enter(room);
        other.Send(new FighterCreated());
        // A second scripted client plays the first level under this player's id, so that the game
        // itself has seen nothing of the match when it enters later.
        using (var before = new BattleClient(_server, OwnUuid))
        {
            before.Enter(room);
            other.Send(new LoadLevelRequest(SpecialLevelIds.Next, 0, 0));
            before.Receive<LoadLevel>();
            before.SendLevelLoaded();
            other.Receive<LoadLevel>();
            other.SendLevelLoaded();
            other.Receive<BeginCountDown>();
            // No frames run here, so the server's clock has to be moved past the two seconds of
            // the countdown by hand.
            _serverClock.Advance(2);
            other.Receive<BeginLevel>();
        }
        // Only when the server has announced the departure does a request for the seat count as a
        // return.
        other.Receive<PlayerLeft>();
        return other;
    }

    /// <summary>Starts a match in the other player's custom room, which others can still join.</summary>
    private BattleClient StartMatchOfOther(ReservedRoom room)
    {
        var other = new BattleClient(_server, OtherUuid);
        other.Enter(room);
        other.Send(new FighterCreated());
        other.Send(new StartCustomMatch());
        // The server must have begun the countdown before the clock jumps. Otherwise the eight
        // seconds would be over before they are counted.
        other.PingAndWait();
        _serverClock.Advance(8);
        other.Send(new LoadLevelRequest(SpecialLevelIds.Next, 0, 0));
        other.Receive<LoadLevel>();
        other.SendLevelLoaded();
        other.Receive<BeginCountDown>();
        _serverClock.Advance(2);
        other.Receive<BeginLevel>();
        return other;
    }

    private void StartMatchAsHost(ReservedRoom room)
    {
        // The other player is needed only until the level has begun. Unlike in
        // StartMatchWhileLoading, the scripted client here sends no FighterCreated, and it leaves
        // at the end of this block.
        using (var leaver = _pingedClient = new BattleClient(_server, OtherUuid))
        {
            Enter(room);
            leaver.Enter(room);
            WaitFor(() => GameMgr.ins is { Levels.Stage: LevelStage.Ready });
            leaver.SendLevelLoaded();
            WaitFor(() => GameMgr.ins!.GameHasStartForMap);
            _pingedClient = null;
        }
        RunOneSecond();
    }

    /// <summary>Returns the snapshot that this client, as the host, sends to a player who joins its level.</summary>
    private async Task<HostSnapshot> GetSnapshotForLatecomer(ReservedRoom room)
    {
        Assert.Equal(SeatResult.Granted, _server.Rooms.RequestSeat(room.Vid, OtherUuid, out var reserved));
        using var late = new BattleClient(_server, OtherUuid);
        late.SendJoinRequest(reserved!);
        // Receive blocks its thread until the snapshot arrives, and the game has to run frames to
        // send it. So the receiving goes to another thread, while WaitFor keeps the game going on
        // this one.
        var receiving = Task.Run(late.Receive<HostSnapshot>);
        WaitFor(() => receiving.IsCompleted);
        return await receiving;
    }

    private void JoinLate(ReservedRoom room)
    {
        Assert.Equal(SeatResult.Granted, _server.Rooms.RequestSeat(room.Vid, OwnUuid, out var reserved));
        Enter(reserved!);
        // The level is only being loaded at this point. Tests can therefore still send messages or
        // a snapshot that must be applied before the start.
        WaitFor(() => GameMgr.ins is { IsInLobby: false });
    }

    /// <summary>Starts a match with the other player as the host. This client loads the level too slowly.</summary>
    private BattleClient StartMatchWhileLoading(ReservedRoom room)
    {
        var other = _pingedClient = new BattleClient(_server, OtherUuid);
        Enter(room);
        other.Enter(room);
        other.Send(new FighterCreated());
        WaitFor(() => GameMgr.ins is { IsInLobby: false });
        var slow = new DelayedRoom(GameMgr.ins!.Room!);
        // The room is replaced after loading has begun but before it is finished, so that the
        // report goes to the delaying object and not to the server.
        GameMgr.ins.Room = slow;
        other.Receive<LoadLevel>();
        other.SendLevelLoaded();
        // The server starts the level without waiting any longer for this client's report.
        WaitFor(() => other.HasReceived<BeginLevel>());
        Assert.False(GameMgr.ins.GameHasStartForMap);
        // The late report now reaches the server, which treats the player as one who joins a
        // running level.
        slow.Release();
        WaitFor(() => other.HasReceived<PlayerEntered>());
        return other;
    }

    /// <summary>After a second, new fighters can be hurt.</summary>
    private void RunOneSecond()
    {
        // A step is one frame of a sixtieth of a second, for the game and for the server's clock
        // alike.
        for (var i = 0; i < 60; i++)
        {
            Step();
        }
    }

    /// <summary>Runs until a condition is true. The time limit is in real time, since messages between the game and the server take real time.</summary>
    private void WaitFor(Func<bool> isTrue, [System.Runtime.CompilerServices.CallerArgumentExpression(nameof(isTrue))] string condition = "")
    {
        var since = Stopwatch.GetTimestamp();
        // The condition is checked before the first step, so nothing runs if it is already true.
        // It may be called many times, and some tests use this to send messages at each check.
        while (!isTrue())
        {
            Assert.True(Stopwatch.GetElapsedTime(since).TotalSeconds < 60, condition);
            Step();
        }
    }

    private void Step()
    {
        // The order matters: the frame may send messages, the clock may trigger others on the
        // server, and the wait at the end makes sure that the next frame finds them.
        Game.RunFrames();
        _serverClock.Advance(HeadlessHost.FrameLength);
        WaitForMessages();
    }

    /// <summary>Waits for the messages on their way to the server and back, regardless of the computer's load.</summary>
    private void WaitForMessages()
    {
        _pingedClient?.PingAndWait();
        BattleServerSync.WaitForServer();
    }

    /// <summary>Holds back the report that a level is loaded.</summary>
    private sealed class DelayedRoom(IRoom room) : IRoom
    {
        private LoadMapInfo? _loaded;

        /// <summary>
        /// May be called only after the game has reported a level, since before that there is
        /// nothing to pass on.
        /// </summary>
        public void Release() => room.ReportLoaded(_loaded!);

        /// <summary>
        /// Keeps the level instead of telling the server, which therefore believes that this client
        /// is still loading.
        /// </summary>
        public void ReportLoaded(LoadMapInfo level) => _loaded = level;

        public void RequestLevel(LoadMapInfo request) => room.RequestLevel(request);
    }

    private sealed class ServerClock : TimeProvider
    {
        private long _now = 1;

        /// <summary>
        /// With this frequency a timestamp is a number of TimeSpan ticks, so Advance can add them
        /// directly: two seconds are 20,000,000.
        /// </summary>
        public override long TimestampFrequency => TimeSpan.TicksPerSecond;

        public override long GetTimestamp() => Volatile.Read(ref _now);

        /// <summary>
        /// The server reads the time on its own threads while the test moves it, hence the atomic
        /// addition here and the volatile read above.
        /// </summary>
        public void Advance(float seconds) => Interlocked.Add(ref _now, TimeSpan.FromSeconds(seconds).Ticks);
    }
}
