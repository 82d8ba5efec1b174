using System.Net;
using Wire.Battle;

namespace Server.Tests;

public sealed class MatchTests : RoomTest
{
    private static readonly LoadLevelRequest Next = new(SpecialLevelIds.Next, 0, 0);

    [Fact]
    public void AWholeMeleeForTwoAndTheirBots()
    {
        var room = Reserve(BattleEntryMode.T1Melee, people: 2, bots: 2, static reservation => reservation with { TimeLimit = TimeSpan.FromSeconds(60) });
        var first = Connect(101);
        Assert.Equal([3, 4], first.Enter(room).Others.Select(static member => (int)member.Id));
        first.Hear<HostAssigned>();
        first.Say(Next);
        Pass(5);
        Assert.False(first.HasHeard<LoadLevel>());

        var second = Connect(102);
        Assert.Equal([1, 3, 4], second.Enter(room).Others.Select(static member => (int)member.Id));
        Assert.Equal(new PlayerEntered(2, 102, 3), first.Hear<PlayerEntered>());
        var level = Load(first, second);

        first.Say(new PlayerTakeDamage(2, 1, 0, 100));
        Assert.Equal(0, second.Hear<PlayerTakeDamage>().NewHp);
        Pass(10);
        first.Say(Next with { King = 1 });
        first.Sync();
        second.Say(Next with { King = 2 });
        var next = Load(first, second);
        Assert.Equal(1, next.King);
        Assert.NotEqual(level.Map, next.Map);
        // Requests about the last level don't count in this one.
        first.Say(Next with { PreviousLevel = level.Level });
        first.Sync();
        Assert.False(first.HasHeard<LoadLevel>());

        Pass(30);
        Assert.Equal(60, second.Hear<MatchTime>().LimitSeconds);
        Assert.False(second.HasHeard<RoundOver>());
        Pass(20);
        second.Hear<RoundOver>();
        first.Say(new PlayerReward(101, 1, 2, 3, 4, 5, 6));
        Assert.Equal(101, second.Hear<PlayerReward>().Uuid);
        Assert.True(Server.Rooms.CanGetResult(room.Rid, 102));
        Pass(31);
        Assert.Empty(Server.Rooms.All);
        Assert.True(Server.Rooms.CanGetResult(room.Rid, 102));
        Assert.Null(Server.Rooms.CanGetResult(room.Rid, 1));
    }

    /// <summary>Else their mates wouldn't wait for them before they play again.</summary>
    [Fact]
    public void WhoeverHasPlayedElsewhereSinceHasNotDroppedOut()
    {
        var left = Begin(Reserve(BattleEntryMode.T1Melee, people: 2));
        left[0].Dispose();
        left[1].Hear<PlayerLeft>();
        Assert.True(Server.Rooms.HasDroppedOut(101));

        Begin(Reserve(BattleEntryMode.T1Melee, people: 1, bots: 1, static reservation => reservation with { TimeLimit = TimeSpan.FromSeconds(5) }));
        Pass(37);
        Assert.False(Server.Rooms.HasDroppedOut(101));
        Assert.Single(Server.Rooms.All);
    }

    [Fact]
    public void AloneAgainstBotsNobodyWaits()
    {
        var player = EnterAll(Reserve(BattleEntryMode.T1Melee, people: 1, bots: 3))[0];
        player.Say(Next);
        player.Hear<LoadLevel>();
        player.SayLoaded();
        player.Hear<BeginCountDown>();
    }

    /// <summary>Even if they have played another mode in between.</summary>
    [Fact]
    public void NoMatchBeginsWithTheLevelThatItsPlayersHadLast()
    {
        var last = 0;
        for (var i = 0; i < 12; i++)
        {
            Begin(Reserve(BattleEntryMode.T1MeleePK, people: 2));
            var players = EnterAll(Reserve(BattleEntryMode.T1Melee, people: 2));
            players[0].Say(Next);
            var level = Load(players).Map;
            Assert.NotEqual(last, level);
            last = level;
        }
    }

    [Fact]
    public void WhatStrangersHaveHadLastCountsForEachOfThem()
    {
        foreach (var (uuid, levels) in new[] { (101, new[] { 1, 2, 3, 14 }), (102, [20, 21, 30, 40]) })
        {
            var player = Begin(
                Reserve(BattleEntryMode.T1Melee, people: 0, change: reservation => reservation with { Seats = [new PlannedSeat(uuid)], Levels = levels }))[0];
            Pass(10);
            player.Say(Next);
            Load(player);
        }
        Assert.Equal([1, 20, 2, 21], Server.Rooms.GetRecentLevels([101, 102]).Select(static level => level.Index));
    }

    [Fact]
    public void AProgramThatCannotSayWhichLevelItMeansPlaysAlong()
    {
        var players = EnterAll(Reserve(BattleEntryMode.T1Melee, people: 2));
        for (var level = 0; level < 2; level++)
        {
            players[1].SayRaw(BattleMessage.Pack(Next).Bytes[..^sizeof(int)]);
            players[0].Say(Next);
            Array.ForEach(players, static player => player.Hear<LoadLevel>());
            players[0].SayLoaded();
            players[1].SayRaw([1, (byte)MsgType.CUSTOM_CMD, (byte)CustomMsgType.game_state_load_done]);
            players[1].Hear<BeginCountDown>();
            Pass(4);
            players[1].Hear<BeginLevel>();
        }
    }

    [Fact]
    public void ASlowMachineHoldsTheOthersUpForSomeTimeOnly()
    {
        var players = EnterAll(Reserve(BattleEntryMode.T1Melee, people: 2));
        players[1].Say(Next);
        players[0].Hear<LoadLevel>();
        players[0].SayLoaded();
        players[0].Sync();
        Pass(4);
        Assert.False(players[0].Hear<WaitingForLoad>().IsForYou);
        Assert.True(players[1].Hear<WaitingForLoad>().IsForYou);
        Pass(13);
        players[0].Hear<BeginLevel>();
        Assert.False(players[1].HasHeard<BeginLevel>());
        players[1].SayLoaded();
        players[1].Hear<BeginLevel>();

        // Requests that were sent before the next level was announced concern the last one.
        players[0].Say(Next);
        var next = players[0].Hear<LoadLevel>();
        players[1].Say(new LevelLoaded(next.Level - 1));
        players[1].Say(new PickUpRequest(2, 7));
        players[1].Sync();
        players[0].SayLoaded();
        Assert.Empty(players[0].TakeHeard().FindAll(static bytes => bytes is [1, 7, (byte)CustomMsgType.game_state_load_done or (byte)CustomMsgType._game_logic_root_, ..]));
    }

    [Fact]
    public void OnlyTheHostKnocksWeaponsOutOfOthersHands()
    {
        var players = Begin(Reserve(BattleEntryMode.T1Melee, people: 3));
        players[1].Say(new PickUpRequest(2, 7));
        players[1].Hear<WeaponPickedUp>();
        foreach (var (from, isHeard) in new[] { (players[2], false), (players[0], true) })
        {
            from.Say(new DropRequest(DropWeaponType.SpawnNew, 2, default));
            from.Sync();
            Assert.Equal(isHeard, players[1].HasHeard<WeaponDropped>());
        }
    }

    [Fact]
    public void ALeaverBecomesABotOfTheNextHostAndMayComeBack()
    {
        var room = Reserve(BattleEntryMode.T1Melee, people: 3);
        var players = Begin(room);
        players[0].Dispose();
        Assert.Equal(1, players[1].Hear<PlayerLeft>().Id);
        players[1].Hear<HostAssigned>();
        Assert.False(players[2].HasHeard<HostAssigned>());

        players[2].Say(new PickUpRequest(1, 7));
        players[1].Say(new PickUpRequest(1, 7));
        Assert.Equal(new WeaponPickedUp(1, 7,
            Levels.First(level => level.Index == 1).PlacedWeapons is { } placed && IsLevel(players[1], 1) ? placed[0].Weapon : 2),
            players[2].Hear<WeaponPickedUp>());

        Assert.Equal([101], Server.Rooms.All.Single().RejoinablePlayers);
        Assert.Null(Server.Rooms.FindRoom(101));
        var back = Connect(101);
        var joinReply = back.Enter(NewTicket(101));
        Assert.Equal(1, joinReply.Id);
        Assert.True(joinReply.Map > 0);
        Assert.Equal(1, back.Hear<PlayerLeft>().Id);
        Assert.Empty(Server.Rooms.All.Single().RejoinablePlayers);
        Assert.Equal(1, players[2].Hear<PlayerEntered>().Id);
        back.Say(new ShieldRaised(1));
        back.Sync();
        Assert.False(players[1].HasHeard<ShieldRaised>());

        // A player who comes back after him is told that the bot in his place is only there for this level.
        players[2].Dispose();
        Assert.Equal(3, back.Hear<PlayerLeft>().Id);
        var another = Connect(103);
        another.Enter(NewTicket(103));
        Assert.Equal(1, another.Hear<PlayerLeft>().Id);
        Assert.Equal(1, another.Hear<PlayerEntered>().Id);
        Assert.Equal(3, another.Hear<PlayerLeft>().Id);
        Pass(4);
        players[1].Say(Next);
        Load(players[1], another, back);
        players[1].Say(new PickUpRequest(1, 9));
        players[1].Sync();
        Assert.False(back.HasHeard<WeaponPickedUp>());

        ReservedRoom NewTicket(long uuid)
        {
            Assert.Equal(SeatResult.Granted, Server.Rooms.TakeSeat(room.Vid, uuid, out var ticket));
            return ticket!;
        }

        bool IsLevel(ScriptedPlayer player, int level)
        {
            player.Say(new MatchStateRequest());
            return player.Hear<MatchStateReply>().Map == level;
        }
    }

    [Theory]
    [InlineData(BattleEntryMode.T1Melee)]
    [InlineData(BattleEntryMode.T1Parkour)]
    [InlineData(BattleEntryMode.T1MeleePK)]
    [InlineData(BattleEntryMode.T2V2)]
    [InlineData(BattleEntryMode.CreateRoom)]
    public void WhenTheServersOwnLineBreaksAllComeBackToANewMatch(BattleEntryMode mode)
    {
        var room = Reserve(mode, people: 2);
        var players = mode == BattleEntryMode.CreateRoom ? EnterAll(room) : Begin(room);
        LeaveAll();
        Pass(100);
        Assert.Equal([101, 102], Server.Rooms.All.Single().RejoinablePlayers);
        // The results are only available at the end.
        Assert.NotEqual(true, Server.Rooms.CanGetResult(room.Rid, 101));
        players = [.. room.Seats.Select(seat =>
        {
            Assert.Equal(SeatResult.Granted, Server.Rooms.TakeSeat(room.Vid, seat.Uuid, out var ticket));
            var back = Connect(seat.Uuid);
            Assert.Equal(seat.Uuid - 100, back.Enter(ticket!).Id);
            back.Say(new StartLoading());
            back.Say(Next);
            // Clients that see nobody of the other team send this.
            back.Say(new RoundOverRequest());
            Pass(20);
            return back;
        })];
        Load(players);

        // Players who leave on purpose can't come back.
        Server.Rooms.Leave(101);
        Server.Rooms.Leave(102);
        LeaveAll();
        Pass(11);
        Assert.Empty(Server.Rooms.All);

        void LeaveAll()
        {
            Array.ForEach(players, static player => player.Dispose());
            WaitUntilEmpty();
        }
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void NobodyWaitsForWhoeverPlaysElsewhereSinceTheLinesBroke(bool wantsBack)
    {
        var room = Reserve(BattleEntryMode.T1Melee, people: 2);
        Array.ForEach(Begin(room), static player => player.Dispose());
        WaitUntilEmpty();
        Begin(Reserve(BattleEntryMode.T1Melee, people: 0, change: static reservation => reservation with { Seats = [new(102)] }));
        if (wantsBack)
        {
            Assert.Equal(SeatResult.Granted, Server.Rooms.TakeSeat(room.Vid, 102, out _));
        }
        Assert.Equal(SeatResult.Granted, Server.Rooms.TakeSeat(room.Vid, 101, out var ticket));
        var back = Connect(101);
        back.Enter(ticket!);
        back.Say(Next);
        Assert.NotEqual(wantsBack, back.HasHeard<LoadLevel>());
    }

    /// <summary>The first player to come back is the host, and can send the others away.</summary>
    [Fact]
    public void WhenAllLinesBreakTheRoomStaysTheirsAndAMissedSeatIsFreeInTheEnd()
    {
        const int Stranger = 109;
        var room = Reserve(BattleEntryMode.CreateRoom, people: 2);
        var friends = EnterAll(room);
        Assert.Equal(SeatResult.Granted, Server.Rooms.TakeSeat(room.Vid, Stranger, out var early));
        // The connections are dead, but nobody has noticed yet.
        foreach (var friend in friends)
        {
            friend.Sync();
            friend.IsHung = true;
        }
        Pass(8);
        var stranger = Connect(Stranger);
        stranger.Join(early!);
        Assert.False(stranger.HasHeard<JoinReply>());
        Pass(5);
        WaitUntilEmpty();
        Pass(1.2);
        Assert.True(stranger.WaitForEnd());
        Assert.Equal(SeatResult.Unavailable, Server.Rooms.TakeSeat(room.Vid, Stranger, out _));

        Assert.Equal(SeatResult.Granted, Server.Rooms.TakeSeat(room.Vid, 101, out var seat));
        Assert.Equal(SeatResult.Granted, Server.Rooms.TakeSeat(room.Vid, Stranger, out early));
        (stranger, var back) = (Connect(Stranger), Connect(101));
        stranger.Join(early!);
        Assert.False(stranger.HasHeard<JoinReply>());
        back.Enter(seat!);
        back.Hear<HostAssigned>();
        Pass(0.2);
        // The second friend's is still kept.
        Assert.Equal(3, stranger.Hear<JoinReply>().Id);
        Pass(120);
        Assert.Equal(2, Enter(110).Hear<JoinReply>().Id);

        ScriptedPlayer Enter(int uuid)
        {
            Assert.Equal(SeatResult.Granted, Server.Rooms.TakeSeat(room.Vid, uuid, out var ticket));
            var player = Connect(uuid);
            player.Join(ticket!);
            return player;
        }
    }

    /// <summary>One has sat there already, one wants to be elsewhere, and one is only late.</summary>
    [Theory]
    [InlineData(BattleEntryMode.T1Melee)]
    [InlineData(BattleEntryMode.T2V2)]
    public void WhoeverIsAloneWhenTheMatchBeginsPlaysAgainstBotsInTheOthersPlaces(BattleEntryMode mode)
    {
        var room = Reserve(mode, people: 4);
        var (player, gone) = (Connect(101), Connect(102));
        player.Enter(room);
        player.Say(new FighterCreated());
        player.Say(Next);
        gone.Enter(room);
        gone.Dispose();
        player.Hear<PlayerLeft>();
        Server.Rooms.Leave(103);
        Pass(16);
        Assert.Equal([2, 3, 4], Enumerable.Range(0, 3).Select(_ => player.Hear<PlayerEntered>().Id));
        player.Hear<LoadLevel>();
        Assert.Equal([2, 3, 4], Enumerable.Range(0, 3).Select(_ => player.Hear<PlayerLeft>().Id));
        player.SayLoaded();
        player.Hear<BeginCountDown>();
        Pass(1.2);

        var late = Connect(104);
        Assert.Equal([1, 2, 3], late.Enter(room).Others.Where(static other => other.HasFighter).Select(static other => (int)other.Id));
        player.Say(new PlayerShot(2, default, default));
        Assert.Equal(2, late.Hear<PlayerShot>().Id);
    }

    /// <summary>After an interruption, a connection takes as long again to catch up.</summary>
    [Fact]
    public void WhoeverHasAGapInTheirLineAtTheEndStillHearsIt()
    {
        var room = Reserve(BattleEntryMode.T1Melee, people: 3, change: static reservation => reservation with { TimeLimit = TimeSpan.FromSeconds(30) });
        var players = Begin(room);
        Pass(20);
        players[2].Dispose();
        players[1].IsHung = true;
        players[0].Hear<PlayerLeft>();
        // The player can still come back to the match.
        Assert.False(Server.Rooms.CanGetResult(room.Rid, 103));
        Pass(12);
        players[0].Hear<RoundOver>();
        players[0].Dispose();
        Pass(10);
        Assert.True(players[1].IsOpen);
        players[1].Hear<RoundOver>();
        Assert.All([101, 102, 103], uuid => Assert.True(Server.Rooms.CanGetResult(room.Rid, uuid)));
        players[1].Dispose();
        Assert.True(SpinWait.SpinUntil(() => Server.Rooms.All.Count == 0 || Wait(), TimeSpan.FromSeconds(60)));

        bool Wait()
        {
            Pass(0.1);
            return false;
        }
    }

    [Fact]
    public void DatagramsAreAnsweredAtEachAddressOfTheServer()
    {
        using var server = GameServer.Start(Server.Options with { Address = IPAddress.Any, AllowsUnreservedRooms = true });
        foreach (var address in new[] { "127.0.0.1", "127.0.0.2" })
        {
            using var player = new ScriptedPlayer(server, 7, to: address);
            player.Join(new ReservedRoom(address, "", BattleEntryMode.T1Melee, []), token: 0);
            player.OpenDatagrams(player.Hear<UdpInfo>());
        }
    }

    /// <summary>Friends come and go until the host starts. From then on the match has a fighter for each of them.</summary>
    [Fact]
    public void WhoeverLeavesACreatedRoomWhileItCountsDownLeavesNobodyAlone()
    {
        var friends = EnterAll(Reserve(BattleEntryMode.CreateRoom, people: 3));
        Leave(friends[1]);
        friends[0].Say(new StartLoading());
        friends[0].Sync();
        Leave(friends[2]);
        Pass(7.1);
        friends[0].Say(Next);
        Assert.Equal(103, friends[0].Hear<PlayerEntered>().Uuid);
        friends[0].Hear<LoadLevel>();
        Assert.Equal(3, friends[0].Hear<PlayerLeft>().Id);
        Assert.False(friends[0].HasHeard<PlayerLeft>());

        void Leave(ScriptedPlayer friend)
        {
            Server.Rooms.Leave(friend.Uuid);
            friend.Dispose();
            friends[0].Hear<PlayerLeft>();
        }
    }

    /// <summary>Friends come and go, and take each other's seats.</summary>
    [Fact]
    public void ASeatIsKeptForWhoeverHadItLastWhenAllLinesBreak()
    {
        var room = Reserve(BattleEntryMode.CreateRoom, people: 1);
        var host = EnterAll(room)[0];
        foreach (var friend in new[] { 102, 103 })
        {
            Assert.Equal(SeatResult.Granted, Server.Rooms.TakeSeat(room.Vid, friend, out var ticket));
            using var guest = Connect(friend);
            Assert.Equal(2, guest.Enter(ticket!).Id);
            guest.Dispose();
            host.Hear<PlayerLeft>();
        }
        host.Dispose();
        WaitUntilEmpty();
        Assert.Equal([101, 103], Server.Rooms.All.Single().RejoinablePlayers);
    }

    [Fact]
    public void WhoeverHasLeftOnPurposeKeepsNoSeatInACreatedRoomThatBeginsAnew()
    {
        var room = Reserve(BattleEntryMode.CreateRoom, people: 2);
        var friends = EnterAll(room);
        friends[0].Say(new StartLoading());
        Pass(7.1);
        friends[0].Say(Next);
        Load(friends);
        Server.Rooms.Leave(102);
        friends[1].Dispose();
        friends[0].Hear<PlayerLeft>();
        friends[0].Dispose();
        WaitUntilEmpty();
        Assert.Equal(1, Server.Rooms.All.Single().TakenSeats);
    }

    [Fact]
    public void NobodyWaitsForWhoeverWantsToBeElsewhere()
    {
        var room = Reserve(BattleEntryMode.T1Melee, people: 3);
        var (first, gone) = (Connect(101), Connect(102));
        first.Enter(room);
        first.Say(Next);
        Server.Rooms.Leave(101);
        Server.Rooms.Leave(102);
        gone.Join(room);
        Assert.True(gone.WaitForEnd());
        Assert.False(first.HasHeard<LoadLevel>());
        Reserve(BattleEntryMode.T1Melee, people: 0, change: static reservation => reservation with { Seats = [new(103)] });
        Pass(0.1);
        Load(first);
    }

    [Fact]
    public void AHostThatHangsIsReplacedWithinThreeSeconds()
    {
        var room = Reserve(BattleEntryMode.T1Melee, people: 2);
        var players = new[] { Connect(101), Connect(102) };
        var ports = players.Select(player =>
        {
            player.Enter(room);
            var info = player.Hear<UdpInfo>();
            player.OpenDatagrams(info);
            return info.Port;
        }).ToArray();
        players[0].Say(Next);
        Load(players);
        Pass(20);
        Assert.False(players[1].HasHeard<HostAssigned>());

        players[0].IsHung = true;
        Pass(2.9);
        players[1].Hear<HostAssigned>();
        players[0].Hear<HostRevoked>();
    }

    [Fact]
    public void WhoeverIsBackInMidLevelIsntHostWhileOthersPlay()
    {
        var room = Reserve(BattleEntryMode.T1Melee, people: 3);
        var players = Begin(room);
        players[1].Dispose();
        players[0].Hear<PlayerLeft>();
        Server.Rooms.TakeSeat(room.Vid, 102, out var ticket);
        Connect(102).Enter(ticket!);
        players[0].Dispose();
        players[2].Hear<HostAssigned>();
    }

    /// <summary>On its own machine the others may have fallen by then.</summary>
    [Fact]
    public void WhatAHostSaysOfTheTimeInWhichItHungEndsNothing()
    {
        var players = Begin(Reserve(BattleEntryMode.T1Melee, people: 2));
        players[0].IsHung = true;
        Pass(8);
        players[1].Hear<HostAssigned>();
        players[0].IsHung = false;
        players[0].Say(Next);
        Pass(7);
        Assert.False(players[1].HasHeard<LoadLevel>());
    }

    [Fact]
    public void WhoeverHungAndIsHostAgainCountsAmongThoseWhoPlay()
    {
        var players = Begin(Reserve(BattleEntryMode.T1Melee, people: 3));
        players[0].IsHung = true;
        Pass(8);
        players[1].Hear<HostAssigned>();
        players[0].IsHung = false;
        Pass(1);
        players[1].Dispose();
        players[0].Hear<HostRevoked>();
        players[0].Hear<HostAssigned>();
        players[2].Say(Next);
        Pass(1);
        Assert.False(players[2].HasHeard<LoadLevel>());
    }

    [Fact]
    public void WhoComesLateWatchesUntilTheNextLevel()
    {
        var room = Reserve(BattleEntryMode.T1Melee, people: 2, bots: 1);
        var (first, late) = (Connect(101), Connect(102));
        first.Enter(room);
        first.Say(Next);
        Pass(16);
        first.Hear<LoadLevel>();

        // While a level is being built, there is nothing to show the latecomer yet.
        late.Join(room);
        Assert.False(late.HasHeard<JoinReply>());
        first.SayLoaded();
        first.Hear<BeginCountDown>();
        Pass(1.2);
        Assert.True(late.Hear<JoinReply>().Map > 0);
        Pass(3);
        late.Say(Next);
        late.Say(new RoundOverRequest());
        Assert.False(late.HasHeard<BeginLevel>() || first.HasHeard<LoadLevel>() || first.HasHeard<RoundOver>());
        first.Say(Next);
        Load(first, late);
    }

    [Fact]
    public void ARaceDoesntLetInWhomItCouldntWaitFor()
    {
        var room = Reserve(BattleEntryMode.T1Parkour, people: 2);
        var first = Connect(101);
        first.Enter(room);
        first.Say(Next);
        Pass(15.5);
        Load(first);
        var late = Connect(102);
        late.Join(room);
        Assert.True(late.Hear<EnterRoomError>().IsTooLate);
    }

    [Fact]
    public void ARaceGoesOnAsItsHostSaysAndHasNoClock()
    {
        var players = Begin(Reserve(BattleEntryMode.T1Parkour, people: 3));
        Pass(5);
        players[1].Say(Next);
        Assert.False(players[1].HasHeard<LoadLevel>());
        players[0].Say(Next);
        Assert.InRange(Load(players).Map, 20, 21);
        Pass(400);
        players[0].Say(new RoundOverRequest());
        foreach (var kind in players[1].TakeHeard())
        {
            Assert.False(kind is [1, 7, (byte)CustomMsgType.game_round_over or (byte)CustomMsgType.game_sync_time or (byte)CustomMsgType.load_scene_level, ..]);
        }

        // The fighter of the player who left is removed, and so is the seat.
        players[2].Dispose();
        players[0].Hear<PlayerLeft>();
        players[0].Say(new PickUpRequest(3, 7));
        players[0].Sync();
        Assert.False(players[1].HasHeard<WeaponPickedUp>());
        Assert.Null(Server.Rooms.FindRoom(103));
        Assert.Equal([103], Server.Rooms.All.Single().LostPlayers);
    }

    [Theory]
    [InlineData(BattleEntryMode.T2V2, true)]
    [InlineData(BattleEntryMode.T1WildMelee, false)]
    [InlineData(BattleEntryMode.T1MeleePK, false)]
    public void SomeMatchesAreDecidedByTheirPlayers(BattleEntryMode mode, bool hasMoreLevels)
    {
        var players = Begin(Reserve(mode, people: 2));
        players[0].Say(new RoundOverRequest());
        players[0].Sync();
        Assert.False(players[1].HasHeard<RoundOver>());
        Pass(4);
        players[0].Say(Next);
        players[0].Sync();
        Assert.Equal(hasMoreLevels, players[0].HasHeard<LoadLevel>());
        if (hasMoreLevels)
        {
            players[1].Sync();
            players[0].SayLoaded();
            players[1].SayLoaded();
            Pass(5);
        }
        players[1].Say(new RoundOverRequest());
        Assert.False(players[1].HasHeard<RoundOver>());
        players[0].Say(new RoundOverRequest());
        players[0].Sync();
        Assert.True(players[1].HasHeard<RoundOver>());
    }

    [Fact]
    public void NobodyEndsALevelAloneButTheHostOrWhoeverBecomesIt()
    {
        var players = Begin(Reserve(BattleEntryMode.T1Melee, people: 4));
        Pass(4);
        players[3].Say(Next with { King = 4 });
        players[3].Say(new RoundOverRequest());
        players[2].Say(Next with { King = 1 });
        Pass(1);
        Assert.False(players[1].HasHeard<LoadLevel>() || players[1].HasHeard<RoundOver>());
        players[1].Say(Next with { King = 1 });
        Assert.Equal(1, Load(players).King);

        // The host is lost without a message, and the next one has already asked.
        Pass(4);
        players[1].Say(Next with { King = 2 });
        players[1].Sync();
        Assert.False(players[2].HasHeard<LoadLevel>());
        players[0].Dispose();
        players[1].Hear<PlayerLeft>();
        Pass(0.2);
        Assert.Equal(2, players[2].Hear<LoadLevel>().King);
    }

    [Theory]
    [InlineData(BattleEntryMode.T1Melee, 2)]
    [InlineData(BattleEntryMode.T1Parkour, 3)]
    [InlineData(BattleEntryMode.T1MeleePK, 2)]
    public void WhenAllOthersHaveAskedForSecondsTheyNeedNoHost(BattleEntryMode mode, int people)
    {
        var players = Begin(Reserve(mode, people));
        if (mode != BattleEntryMode.T1MeleePK)
        {
            players[^1].Say(Next);
            Pass(people > 2 ? 6 : 4);
            players[1].Say(Next);
            Pass(people > 2 ? 4 : 0);
            Assert.False(players[0].HasHeard<LoadLevel>());
            Pass(2);
            Load(players);
        }
        Pass(4);
        foreach (var player in players[1..])
        {
            player.Say(new RoundOverRequest());
        }
        Pass(4);
        Assert.False(HasEnded());
        Pass(2);
        // The last one standing wins a level, never the match.
        Assert.Equal(mode != BattleEntryMode.T1Melee, HasEnded());
        Assert.False(players[0].HasHeard<RaceResult>());
        // A host who is still running may finish the race, so the room stays open. A silent host isn't running.
        Assert.Equal(mode != BattleEntryMode.T1MeleePK, Server.Rooms.FindRoom(102) is not null);
        players[0].IsHung = true;
        Pass(8);
        Assert.Equal(mode == BattleEntryMode.T1Melee, Server.Rooms.FindRoom(102) is not null);

        bool HasEnded() => mode == BattleEntryMode.T1Parkour ? players[1].HasHeard<RaceResult>() : players[1].HasHeard<RoundOver>();
    }

    [Fact]
    public void ABossComesLast()
    {
        var room = Reserve(BattleEntryMode.T1Melee, people: 2, change: static reservation => reservation with { MaxLevels = 1, Boss = BossLevelKind.Machine });
        var players = Begin(room);
        Pass(4);
        players[0].Say(Next);
        foreach (var player in players)
        {
            Assert.Equal(30, player.Hear<LoadLevel>().Map);
            player.SayLoaded();
        }
        Assert.Equal(2, players[0].Hear<BossLevel>().Kind);
        players[0].SayLoaded();
        players[0].Sync();
        Pass(0.7);
        players[1].Hear<BeginLevel>();
        players[1].Dispose();
        players[0].Hear<PlayerLeft>();
        Assert.Equal((0, 102), (Server.Rooms.All.Single().RejoinablePlayers.Count, Server.Rooms.All.Single().LostPlayers.Single()));
        Assert.Equal(SeatResult.Unavailable, Server.Rooms.TakeSeat(room.Vid, 102, out _));
        var late = Connect(102);
        late.Join(room);
        Assert.True(late.WaitForEnd());
        Pass(4);
        players[0].Say(new LoadLevelRequest(SpecialLevelIds.AfterBoss, 1, 3));
        players[0].Say(new RoundOverRequest());
        Assert.Contains(players[0].TakeHeard(), static bytes => bytes is [1, 7, (byte)CustomMsgType.game_round_over]);
    }

    [Fact]
    public void FriendsPlayByTheRulesOfTheirRoom()
    {
        Server.Rooms.Maps = new Maps();
        var room = Reserve(BattleEntryMode.CreateRoom, people: 1, change: static reservation => reservation with { Name = "ours" });
        var host = EnterAll(room)[0];
        host.Say(new NormalRulesSet(false, false, true, false, 2, 2, 1, 3, IsOpen: true));
        host.Sync();
        Assert.True(Assert.Single(Server.Rooms.All).IsOpen);
        var guests = new[] { Guest(102), Guest(103), Guest(104) };
        Assert.Equal(SeatResult.Full, Server.Rooms.TakeSeat(room.Vid, 105, out _));

        guests[2].Say(new KickPlayer(102));
        host.Say(new KickPlayer(104));
        Assert.Equal(104, guests[2].Hear<KickPlayer>().Uuid);
        Pass(1.2);
        Assert.True(guests[2].WaitForEnd());
        Assert.True(guests[0].IsOpen);
        guests[0].Hear<PlayerLeft>();
        Assert.Equal(SeatResult.Banned, Server.Rooms.TakeSeat(room.Vid, 104, out _));

        host.Say(new NormalRules(OfficialMaps: false, PlayerMaps: false, MyMaps: true, OthersMaps: false, ResultType: 2, ResultValue: 2));
        host.Say(new PushMaps([501, 999]));
        guests[0].Say(new PushMaps([502]));
        guests[0].Sync();
        host.Say(new StartLoading());
        guests[0].Hear<StartLoading>();
        guests[0].Say(new PreloadRequest());
        Assert.Equal([501L], guests[0].Hear<PreloadMaps>().CustomMapIds);
        guests[0].Say(Next);
        guests[0].Sync();
        Assert.False(host.HasHeard<LoadLevel>());
        Pass(7.1);
        ScriptedPlayer[] all = [host, guests[0], guests[1]];
        Assert.Equal(new LoadLevel(14, 0, 501, 501, 1), Load(all));
        Pass(4);
        host.Say(Next);
        Assert.Equal(15, Load(all).Map);
        Pass(4);
        Assert.Equal(SeatResult.Granted, Server.Rooms.TakeSeat(room.Vid, 105, out var lateSeat));
        host.Say(Next);
        host.Sync();
        var late = Connect(105);
        late.Join(lateSeat!);
        late.Sync();
        Pass(0.6);
        host.Hear<RoundOver>();
        // Nobody has to wait if they can't join any more.
        Assert.True(late.Hear<EnterRoomError>().IsTooLate);

        // The same number leads into a fresh room.
        Assert.Equal(SeatResult.Granted, Server.Rooms.TakeSeat(room.Vid, 102, out var again));
        Assert.NotEqual(room.Rid, again!.Rid);
        Assert.Equal(SeatResult.Banned, Server.Rooms.TakeSeat(room.Vid, 104, out _));

        ScriptedPlayer Guest(long uuid)
        {
            Assert.Equal(SeatResult.Granted, Server.Rooms.TakeSeat(room.Vid, uuid, out var seat));
            var guest = Connect(uuid);
            guest.Enter(seat!);
            return guest;
        }
    }

    [Fact]
    public void AFreeSeatAmongFriendsIsForWhoeverComesFirstAndWhoeverSitsStays()
    {
        var room = Reserve(BattleEntryMode.CreateRoom, people: 1);
        var host = EnterAll(room)[0];
        var tickets = Enumerable.Range(102, 9).ToDictionary(static uuid => uuid, uuid =>
        {
            Assert.Equal(SeatResult.Granted, Ask(uuid, Priority.NewAccount, out var ticket));
            return ticket!;
        });
        Pass(6);
        ScriptedPlayer[] friends = [.. new[] { 108, 109, 110 }.Select(Enter)];
        var late = Connect(102);
        late.Join(tickets[102]);
        Assert.False(late.Hear<EnterRoomError>().IsTooLate);
        Pass(1.1);
        Assert.True(late.WaitForEnd());
        Assert.Equal(SeatResult.Full, Ask(111, Priority.Regular, out _));
        Assert.False(host.HasHeard<PlayerLeft>());
        Assert.All(friends, static friend => Assert.True(friend.IsOpen));

        friends[0].Dispose();
        host.Hear<PlayerLeft>();
        Enter(103);

        SeatResult Ask(int uuid, Priority priority, out ReservedRoom? ticket) =>
            Server.Rooms.TakeSeat(room.Vid, new Requester(IPAddress.Loopback, uuid, priority), out ticket);

        ScriptedPlayer Enter(int uuid)
        {
            var player = Connect(uuid);
            player.Enter(tickets[uuid]);
            return player;
        }
    }

    [Fact]
    public void FriendsWhoHaveMetStayTogetherHoweverManyRoomsOthersWant()
    {
        var friends = EnterAll(Reserve(BattleEntryMode.CreateRoom, people: 2, change: reservation => reservation with
        {
            Opener = From(0, Priority.NewAccount),
                Seats = [.. reservation.Seats.Select(static seat => seat with { Requester = new(IPAddress.Loopback, seat.Uuid) })],
        }));
        for (var i = 1; i < 50; i++)
        {
            Server.Rooms.Reserve(new(BattleEntryMode.CreateRoom, [new(1000 + i)]) { Opener = From(i, Priority.Regular) });
        }
        Pass(1);
        Assert.All(friends, static friend => Assert.True(friend.IsOpen));

        static Requester From(int number, Priority priority) => new(IPAddress.Parse($"10.0.1.{number}"), 1000 + number, priority);
    }

    [Fact]
    public void WhoeverHasPlayedInAFriendsRoomIsARegularPlayerTomorrow()
    {
        using var database = new Database(null);
        var returningPlayers = new ReturningPlayers(database, new ServerQuotas(Clock).NewReturningPlayers, Clock);
        var friend = new Players(database, PlayerTexts.WithoutList).Login([1], IPAddress.Loopback, static () => new Profile()).Uuid;
        using var hasEnded = new ManualResetEventSlim();
        Server.Rooms.MatchEnded += players =>
        {
            returningPlayers.RecordMatch(players);
            hasEnded.Set();
        };
        var player = EnterAll(Reserve(BattleEntryMode.CreateRoom, people: 0, change: reservation => reservation with { Seats = [new(friend)] }))[0];
        player.Say(new StartLoading());
        Pass(7.1);
        player.Say(Next);
        Load(player);
        player.Dispose();
        Assert.True(hasEnded.Wait(TimeSpan.FromSeconds(60)));
        Clock.Advance(TimeSpan.FromHours(19));
        Assert.False(returningPlayers.Has(friend));
        Clock.Advance(TimeSpan.FromHours(2));
        Assert.True(returningPlayers.Has(friend));
    }

    [Fact]
    public void FriendsRunTheirOwnRacesFirst()
    {
        Server.Rooms.Maps = new Maps();
        var host = EnterAll(Reserve(BattleEntryMode.CreateRoom, people: 1))[0];
        host.Say(new RaceRules());
        host.Say(new PushMaps([501, 502]));
        host.Say(new StartLoading());
        host.Say(new PreloadRequest());
        Assert.Equal(502, host.Hear<PreloadMaps>().CustomMapIds[0]);
    }

    [Fact]
    public void DevelopersMeetInRoomsThatNobodyHasReserved()
    {
        using var server = GameServer.Start(Server.Options with { AllowsUnreservedRooms = true });
        var room = new ReservedRoom("mine", "", BattleEntryMode.T1Melee, []);
        using var first = new ScriptedPlayer(server, 7);
        using var second = new ScriptedPlayer(server, 8);
        first.Join(room, token: 0);
        first.Hear<HostAssigned>();
        second.Join(room, token: 0);
        Assert.Equal(2, second.Hear<JoinReply>().Id);
    }

    /// <summary>The rooms notice the end of a connection a moment later.</summary>
    private void WaitUntilEmpty() =>
        Assert.True(SpinWait.SpinUntil(() => Server.Rooms.All.Single().Players.Count == 0, TimeSpan.FromSeconds(60)));

    private sealed class Maps : IMapPool
    {
        public bool Exists(long map) => map < 600;

        /// <summary>Even numbers are races.</summary>
        public long GetState(long map, LevelKind kind) => Exists(map) && map % 2 == 0 == (kind == LevelKind.Race) ? map : 0;

        public IReadOnlyList<long> Pick(LevelKind kind, bool areOfficial, int most) => [700];
    }
}
