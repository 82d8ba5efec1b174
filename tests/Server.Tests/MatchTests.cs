/*
 * Plays matches through real client connections to a game server and checks both what each client
 * receives and what Server.Rooms reports. A test usually reserves a room, lets clients enter with
 * JoinAll or StartMatch, sends messages, moves time on with AdvanceTime and then reads the
 * replies. Reserved people get uuids from 101 and ids from 1 in the same order, so clients[0] is
 * uuid 101 with id 1, and as the first to enter it begins as the host. Before checking that
 * something did not arrive, many tests call PingAndWait, so that earlier messages have been
 * handled by then. Room state is shared through Server.Rooms, so the order of leaving, reserving
 * and waiting matters.
 */
using System.Net;
using Wire.Battle;

namespace Server.Tests;

public sealed class MatchTests : RoomTest
{
    /// <summary>
    /// The request for the next level with no king and no custom map. Tests derive variants using
    /// "with", which copies the record, so this shared instance stays unchanged. It sets no
    /// previous level number, and is still accepted in later levels.
    /// </summary>
    private static readonly LoadLevelRequest s_next = new(SpecialLevelIds.Next, 0, 0);

    [Fact]
    public void CompleteMeleeWithTwoPlayersAndBots()
    {
        // Two people and two bots give ids 1 and 2 to the players and 3 and 4 to the bots. The
        // short limit lets the match run out within the test.
        var room = Reserve(BattleEntryMode.T1Melee, people: 2, bots: 2, static reservation => reservation with { TimeLimit = TimeSpan.FromSeconds(60) });
        var first = Connect(101);
        // Bots are listed from the beginning, but the second player isn't, because that client
        // hasn't connected yet.
        Assert.Equal([3, 4], first.Enter(room).Others.Select(static member => (int)member.Id));
        first.Receive<HostAssigned>();
        first.Send(s_next);
        // Five seconds are too short for the server to give up on the missing player. Other tests
        // advance about 16 seconds to get that far.
        AdvanceTime(5);
        Assert.False(first.HasReceived<LoadLevel>());

        var second = Connect(102);
        Assert.Equal([1, 3, 4], second.Enter(room).Others.Select(static member => (int)member.Id));
        Assert.Equal(new PlayerEntered(2, 102, 3), first.Receive<PlayerEntered>());
        var level = Load(first, second);

        first.Send(new PlayerTakeDamage(2, Attacker: 1, NewHp: 0, Damage: 100));
        Assert.Equal(0, second.Receive<PlayerTakeDamage>().NewHp);
        AdvanceTime(10);
        first.Send(s_next with { KingId = 1 });
        // Without this the second request could be handled first. The two clients name different
        // kings, and the check below expects the host's choice, 1, to win over 2.
        first.PingAndWait();
        second.Send(s_next with { KingId = 2 });
        var next = Load(first, second);
        Assert.Equal(1, next.KingId);
        Assert.NotEqual(level.LevelIndex, next.LevelIndex);
        // Requests about the previous level don't count in this one.
        first.Send(s_next with { PreviousLevelNumber = level.LevelNumber });
        first.PingAndWait();
        Assert.False(first.HasReceived<LoadLevel>());

        // With the 10 seconds above, at least 40 of the 60 seconds have passed, so the time is
        // announced but the match goes on. The 20 seconds below complete the limit.
        AdvanceTime(30);
        Assert.Equal(60, second.Receive<MatchTime>().LimitSeconds);
        Assert.False(second.HasReceived<MatchOver>());
        AdvanceTime(20);
        second.Receive<MatchOver>();
        first.Send(new PlayerReward(101, 1, 2, 3, 4, 5, 6));
        Assert.Equal(101, second.Receive<PlayerReward>().Uuid);
        // The answer has three values: true once the results are available, false while they are
        // held back, and null for a uuid that has none to get here.
        Assert.True(Server.Rooms.CanGetResult(room.Rid, 102));
        // The room is closed about half a minute after the match ends, but the results must
        // outlive it.
        AdvanceTime(31);
        Assert.Empty(Server.Rooms.All);
        Assert.True(Server.Rooms.CanGetResult(room.Rid, 102));
        // The uuid 1 belongs to a bot.
        Assert.Null(Server.Rooms.CanGetResult(room.Rid, 1));
    }

    /// <summary>A player who left one match counts as present again after the next. Otherwise friends wouldn't wait for them before a rematch.</summary>
    [Fact]
    public void NextMatchResetsDroppedOutState()
    {
        // Player 101 leaves this match while 102 stays, so this room still exists when the second
        // match is over.
        var clients = StartMatch(Reserve(BattleEntryMode.T1Melee, people: 2));
        clients[0].Dispose();
        clients[1].Receive<PlayerLeft>();
        Assert.True(Server.Rooms.HasDroppedOut(101));

        // With one person the uuids start at 101 again, so it is the player who dropped out that
        // plays this match.
        StartMatch(Reserve(BattleEntryMode.T1Melee, people: 1, bots: 1, static reservation => reservation with { TimeLimit = TimeSpan.FromSeconds(5) }));
        // The limit of 5 seconds plus about half a minute until the room closes is just covered by
        // 37. The one room left is then that of the first match.
        AdvanceTime(37);
        Assert.False(Server.Rooms.HasDroppedOut(101));
        Assert.Single(Server.Rooms.All);
    }

    [Fact]
    public void SinglePlayerStartsWithoutWaiting()
    {
        // Bots don't load levels, so the countdown has to begin as soon as the only client reports
        // that it is ready.
        var client = JoinAll(Reserve(BattleEntryMode.T1Melee, people: 1, bots: 3))[0];
        client.Send(s_next);
        client.Receive<LoadLevel>();
        client.SendLevelLoaded();
        client.Receive<BeginCountDown>();
    }

    /// <summary>The first level isn't the players' last one in this mode, even if they have played another mode in between.</summary>
    [Fact]
    public void MatchDoesntStartWithPlayersLastLevel()
    {
        var last = 0;
        // A level picked without regard to the last one could still differ by chance. Twelve
        // rounds make a repeat much more likely to show.
        for (var i = 0; i < 12; i++)
        {
            // The same two players play another mode in between, so the last level they played is
            // no longer one of this mode. The server has to look further back.
            StartMatch(Reserve(BattleEntryMode.T1MeleePK, people: 2));
            var clients = JoinAll(Reserve(BattleEntryMode.T1Melee, people: 2));
            clients[0].Send(s_next);
            var level = Load(clients).LevelIndex;
            Assert.NotEqual(last, level);
            last = level;
        }
    }

    [Fact]
    public void RecentLevelsOfAllPlayersAreMerged()
    {
        // Each player plays two of four planned levels: one through StartMatch and one through the
        // request. Levels 3, 14, 30 and 40 are therefore not played and must be missing from the
        // merged list, which takes turns between the players: 1 and 20, then 2 and 21.
        foreach (var (uuid, levels) in new[] { (101, new[] { 1, 2, 3, 14 }), (102, [20, 21, 30, 40]) })
        {
            var client = StartMatch(
                Reserve(BattleEntryMode.T1Melee, people: 0, change: reservation => reservation with { Seats = [new PlannedSeat(uuid)], Levels = levels }))[0];
            AdvanceTime(10);
            client.Send(s_next);
            Load(client);
        }
        Assert.Equal([1, 20, 2, 21], Server.Rooms.GetRecentLevels([101, 102]).Select(static level => level.Index));
    }

    [Fact]
    public void ClientsWithoutLevelNumberAreSupported()
    {
        var clients = JoinAll(Reserve(BattleEntryMode.T1Melee, people: 2));
        // The second round matters because a previous level exists by then, and a request without
        // a number must still count for the current one.
        for (var level = 0; level < 2; level++)
        {
            // Cuts off the last four bytes, the level number, to get the shorter message that such
            // clients send.
            clients[1].SendBytes(BattleMessage.Pack(s_next).Bytes[..^sizeof(int)]);
            clients[0].Send(s_next);
            Array.ForEach(clients, static client => client.Receive<LoadLevel>());
            clients[0].SendLevelLoaded();
            // A bare load report of three bytes, again without the level number that
            // SendLevelLoaded would go with. The countdown below begins only if the server accepts
            // it.
            clients[1].SendBytes([1, (byte)MsgType.CUSTOM_CMD, (byte)CustomMsgType.game_state_load_done]);
            clients[1].Receive<BeginCountDown>();
            AdvanceTime(4);
            clients[1].Receive<BeginLevel>();
        }
    }

    [Fact]
    public void SlowClientDelaysLevelForLimitedTime()
    {
        var clients = JoinAll(Reserve(BattleEntryMode.T1Melee, people: 2));
        clients[1].Send(s_next);
        clients[0].Receive<LoadLevel>();
        clients[0].SendLevelLoaded();
        clients[0].PingAndWait();
        // Four seconds after the first client is ready, both clients are told about the wait. The
        // flag tells each one whether it is the one being waited for.
        AdvanceTime(4);
        Assert.False(clients[0].Receive<WaitingForLoad>().IsReceiverAwaited);
        Assert.True(clients[1].Receive<WaitingForLoad>().IsReceiverAwaited);
        // Now 17 seconds have passed since the first client was ready. The level begins for that
        // client alone, and the other gets its BeginLevel as soon as it reports that it has
        // loaded.
        AdvanceTime(13);
        clients[0].Receive<BeginLevel>();
        Assert.False(clients[1].HasReceived<BeginLevel>());
        clients[1].SendLevelLoaded();
        clients[1].Receive<BeginLevel>();

        // Requests that were sent before the next level was announced concern the previous one.
        clients[0].Send(s_next);
        var next = clients[0].Receive<LoadLevel>();
        // The number is one too low, so this report concerns the level before. If it counted, the
        // level could begin while this client is still loading.
        clients[1].Send(new LevelLoaded(next.LevelNumber - 1));
        clients[1].Send(new PickUpRequest(2, 7));
        clients[1].PingAndWait();
        clients[0].SendLevelLoaded();
        // Looks at raw bytes to rule out two kinds of message at once. Neither the outdated load
        // report nor the outdated pick-up may have had an effect on the first client.
        Assert.Empty(clients[0].TakeReceived()
            .FindAll(static bytes => bytes is [1, 7, (byte)CustomMsgType.game_state_load_done or (byte)CustomMsgType._game_logic_root_, ..]));
    }

    [Fact]
    public void OnlyHostDropsWeaponsOfOthers()
    {
        var clients = StartMatch(Reserve(BattleEntryMode.T1Melee, people: 3));
        clients[1].Send(new PickUpRequest(2, 7));
        clients[1].Receive<WeaponPickedUp>();
        // The third client tries first, while player 2 still holds the weapon. In the reverse
        // order the host's drop would already have taken it away, and the refusal would prove
        // nothing.
        foreach (var (from, isAllowed) in new[] { (clients[2], false), (clients[0], true) })
        {
            from.Send(new DropRequest(DropWeaponType.SpawnNew, 2, default));
            from.PingAndWait();
            Assert.Equal(isAllowed, clients[1].HasReceived<WeaponDropped>());
        }
    }

    [Fact]
    public void LeaverIsReplacedByBotAndCanRejoin()
    {
        var room = Reserve(BattleEntryMode.T1Melee, people: 3);
        var clients = StartMatch(room);
        clients[0].Dispose();
        Assert.Equal(1, clients[1].Receive<PlayerLeft>().Id);
        // The role of host passes to the next player in order, and only that client is told.
        clients[1].Receive<HostAssigned>();
        Assert.False(clients[2].HasReceived<HostAssigned>());

        // Fighter 1 is now a bot, and the host acts for bots. The first request comes from a
        // client that isn't the host and the second from the new host.
        clients[2].Send(new PickUpRequest(1, 7));
        clients[1].Send(new PickUpRequest(1, 7));
        // The weapon depends on the level that was chosen. If it is level 1 and that level has
        // placed weapons, the first of them is expected, otherwise weapon 2. IsLevel asks the
        // server only if there are placed weapons.
        Assert.Equal(new WeaponPickedUp(1, 7,
            Levels.First(level => level.Index == 1).PlacedWeapons is { } placed && IsLevel(clients[1], 1) ? placed[0].Weapon : 2),
            clients[2].Receive<WeaponPickedUp>());

        Assert.Equal([101], Server.Rooms.All.Single().RejoinablePlayers);
        // A player who may come back is listed as rejoinable, but isn't in the room as long as the
        // connection is gone.
        Assert.Null(Server.Rooms.FindRoomOf(101));
        var back = Connect(101);
        var joinReply = back.Enter(NewTicket(101));
        Assert.Equal(1, joinReply.Id);
        Assert.True(joinReply.LevelIndex > 0);
        // The returning player is told that fighter 1 has left, which is to say that a bot keeps
        // playing it. Until the next level the player only watches.
        Assert.Equal(1, back.Receive<PlayerLeft>().Id);
        Assert.Empty(Server.Rooms.All.Single().RejoinablePlayers);
        Assert.Equal(1, clients[2].Receive<PlayerEntered>().Id);
        // A spectator has no fighter to act with, so this message must not be passed on.
        back.Send(new ShieldRaised(1));
        back.PingAndWait();
        Assert.False(clients[1].HasReceived<ShieldRaised>());

        // Another player who comes back learns that a bot plays for the first one until the next level.
        clients[2].Dispose();
        Assert.Equal(3, back.Receive<PlayerLeft>().Id);
        var another = Connect(103);
        another.Enter(NewTicket(103));
        // The order carries the meaning: player 1's fighter was handed to a bot, player 1 is
        // nevertheless back in the room, and the newcomer's own fighter 3 is played by a bot too.
        Assert.Equal(1, another.Receive<PlayerLeft>().Id);
        Assert.Equal(1, another.Receive<PlayerEntered>().Id);
        Assert.Equal(3, another.Receive<PlayerLeft>().Id);
        AdvanceTime(4);
        clients[1].Send(s_next);
        Load(clients[1], another, back);
        // In the new level player 1 has control again, so the host may no longer act for that
        // fighter.
        clients[1].Send(new PickUpRequest(1, 9));
        clients[1].PingAndWait();
        Assert.False(back.HasReceived<WeaponPickedUp>());

        // A returning player needs a new ticket, requested with the room's Vid. Tickets are filled
        // in only if the seat is granted, hence the check before the result is used.
        ReservedRoom NewTicket(long uuid)
        {
            Assert.Equal(SeatResult.Granted, Server.Rooms.RequestSeat(room.Vid, uuid, out var ticket));
            return ticket!;
        }

        // Asks the server for the current level, because which level was picked isn't known in
        // advance.
        bool IsLevel(BattleClient client, int level)
        {
            client.Send(new MatchStateRequest());
            return client.Receive<MatchStateReply>().LevelIndex == level;
        }
    }

    [Theory]
    [InlineData(BattleEntryMode.T1Melee)]
    [InlineData(BattleEntryMode.T1Parkour)]
    [InlineData(BattleEntryMode.T1MeleePK)]
    [InlineData(BattleEntryMode.T2V2)]
    [InlineData(BattleEntryMode.CreateRoom)]
    public void AllPlayersRejoinAfterServerConnectionLoss(BattleEntryMode mode)
    {
        var room = Reserve(mode, people: 2);
        // A custom room begins when its host says so, so here the players only join it. In the
        // other modes the match is already running when the connections are lost.
        var clients = mode == BattleEntryMode.CreateRoom ? JoinAll(room) : StartMatch(room);
        LeaveAll();
        // An empty room must survive this long as long as its players are expected back. Compare
        // the end of the test, where 11 seconds are enough to remove it.
        AdvanceTime(100);
        Assert.Equal([101, 102], Server.Rooms.All.Single().RejoinablePlayers);
        // Players who can still come back get no results yet.
        Assert.NotEqual(true, Server.Rooms.CanGetResult(room.Rid, 101));
        // The lambda runs for one seat after the other, so the first player is alone in the room
        // for 20 seconds before the second returns. None of the requests sent meanwhile may end
        // the match.
        clients = [.. room.Seats.Select(seat =>
        {
            Assert.Equal(SeatResult.Granted, Server.Rooms.RequestSeat(room.Vid, seat.Uuid, out var ticket));
            var back = Connect(seat.Uuid);
            // The old seat is given back: uuid 101 gets id 1 and uuid 102 gets id 2.
            Assert.Equal(seat.Uuid - 100, back.Enter(ticket!).Id);
            back.Send(new StartCustomMatch());
            back.Send(s_next);
            // Clients that see nobody of the other team send this.
            back.Send(new MatchOverRequest());
            AdvanceTime(20);
            return back;
        })];
        // Succeeds only if the match is still alive and both players take part in the next level.
        Load(clients);

        // An empty room isn't kept for players who have left on purpose.
        Server.Rooms.StopExpecting(101);
        Server.Rooms.StopExpecting(102);
        LeaveAll();
        AdvanceTime(11);
        Assert.Empty(Server.Rooms.All);

        // Reads the variable clients at the time of the call, so the second call disposes the
        // clients that came back and not those of the first connection.
        void LeaveAll()
        {
            Array.ForEach(clients, static client => client.Dispose());
            WaitUntilEmpty();
        }
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void RejoiningPlayersDontWaitForThoseElsewhere(bool wantsBack)
    {
        var room = Reserve(BattleEntryMode.T1Melee, people: 2);
        Array.ForEach(StartMatch(room), static client => client.Dispose());
        // Has to come before the next reservation, because WaitUntilEmpty expects exactly one room
        // to exist.
        WaitUntilEmpty();
        StartMatch(Reserve(BattleEntryMode.T1Melee, people: 0, change: static reservation => reservation with { Seats = [new(102)] }));
        if (wantsBack)
        {
            // The ticket isn't used. Asking for the seat is enough to make the old room expect
            // player 102 again, although that player is in another match.
            Assert.Equal(SeatResult.Granted, Server.Rooms.RequestSeat(room.Vid, 102, out _));
        }
        Assert.Equal(SeatResult.Granted, Server.Rooms.RequestSeat(room.Vid, 101, out var ticket));
        var back = Connect(101);
        back.Enter(ticket!);
        back.Send(s_next);
        // The flag is inverted: if 102 wants to come back, 101 has to wait and no level is loaded.
        // If not, the level is loaded at once.
        Assert.NotEqual(wantsBack, back.HasReceived<LoadLevel>());
    }

    /// <summary>A stranger who came in first would become the host, and could send the others away.</summary>
    [Fact]
    public void RoomIsKeptForItsPlayersUntilTimeout()
    {
        const int Stranger = 109;
        var room = Reserve(BattleEntryMode.CreateRoom, people: 2);
        var friends = JoinAll(room);
        Assert.Equal(SeatResult.Granted, Server.Rooms.RequestSeat(room.Vid, Stranger, out var strangersTicket));
        // The connections are dead, but nobody has noticed yet.
        foreach (var friend in friends)
        {
            // Makes sure that each connection was heard from just now, so the silence measured
            // below starts at a known moment.
            friend.PingAndWait();
            friend.IsHung = true;
        }
        AdvanceTime(8);
        // After 8 seconds of silence the friends still count as connected, but they may be gone.
        // The stranger's request is therefore left without an answer instead of being granted.
        var stranger = Connect(Stranger);
        stranger.SendJoinRequest(strangersTicket!);
        Assert.False(stranger.HasReceived<JoinReply>());
        // After 13 seconds of silence in all, the dead connections are given up and the room
        // becomes empty. The waiting stranger is turned away about a second later.
        AdvanceTime(5);
        WaitUntilEmpty();
        AdvanceTime(1.2);
        Assert.True(stranger.WaitForClose());
        // While the room is empty and kept for its players, others can't get a seat.
        Assert.Equal(SeatResult.Unavailable, Server.Rooms.RequestSeat(room.Vid, Stranger, out _));

        Assert.Equal(SeatResult.Granted, Server.Rooms.RequestSeat(room.Vid, 101, out var friendsTicket));
        // The stranger gets a ticket now because a friend has just asked to come back, but may
        // enter only after that friend, who has to be the host.
        Assert.Equal(SeatResult.Granted, Server.Rooms.RequestSeat(room.Vid, Stranger, out strangersTicket));
        (stranger, var back) = (Connect(Stranger), Connect(101));
        stranger.SendJoinRequest(strangersTicket!);
        Assert.False(stranger.HasReceived<JoinReply>());
        back.Enter(friendsTicket!);
        back.Receive<HostAssigned>();
        AdvanceTime(0.2);
        // The second friend's seat is still reserved.
        Assert.Equal(3, stranger.Receive<JoinReply>().Id);
        // After two minutes the seat of the second friend is no longer held, so the next newcomer
        // gets id 2.
        AdvanceTime(120);
        Assert.Equal(2, ConnectAndJoin(110).Receive<JoinReply>().Id);

        // Doesn't wait for the reply, which the caller reads to see the id that was given.
        BattleClient ConnectAndJoin(int uuid)
        {
            Assert.Equal(SeatResult.Granted, Server.Rooms.RequestSeat(room.Vid, uuid, out var ticket));
            var client = Connect(uuid);
            client.SendJoinRequest(ticket!);
            return client;
        }
    }

    /// <summary>Of the missing players, one has left again, one has another destination, and one is only late.</summary>
    [Theory]
    [InlineData(BattleEntryMode.T1Melee)]
    [InlineData(BattleEntryMode.T2V2)]
    public void MissingPlayersAreReplacedByBots(BattleEntryMode mode)
    {
        // Player 102 enters and leaves, 103 is no longer expected, and 104 comes only after the
        // level has begun. Each of them still needs a fighter in the match.
        var room = Reserve(mode, people: 4);
        var (client, gone) = (Connect(101), Connect(102));
        client.Enter(room);
        // Without this, player 1 would not show up among those with a fighter when the late player
        // enters.
        client.Send(new FighterCreated());
        client.Send(s_next);
        gone.Enter(room);
        gone.Dispose();
        client.Receive<PlayerLeft>();
        Server.Rooms.StopExpecting(103);
        AdvanceTime(16);
        // The order matters to the client: all three players enter, then the level is loaded, and
        // only afterwards are they reported as having left, which hands their fighters to bots.
        // Even player 2, who had already left, is entered again.
        Assert.Equal([2, 3, 4], Enumerable.Range(0, 3).Select(_ => client.Receive<PlayerEntered>().Id));
        client.Receive<LoadLevel>();
        Assert.Equal([2, 3, 4], Enumerable.Range(0, 3).Select(_ => client.Receive<PlayerLeft>().Id));
        client.SendLevelLoaded();
        client.Receive<BeginCountDown>();
        AdvanceTime(1.2);

        var late = Connect(104);
        // Ids 2 and 3 are bots by now and still have fighters. The late player is number 4 and
        // isn't among the others.
        Assert.Equal([1, 2, 3], late.Enter(room).Others.Where(static other => other.HasFighter).Select(static other => (int)other.Id));
        // The client is the host, so it may shoot for bot 2, and the late player gets to see it.
        client.Send(new PlayerShot(2, default, default));
        Assert.Equal(2, late.Receive<PlayerShot>().Id);
    }

    /// <summary>An interrupted client takes a while to catch up, so the server doesn't disconnect it at once after the match.</summary>
    [Fact]
    public void MatchEndReachesInterruptedClient()
    {
        var room = Reserve(BattleEntryMode.T1Melee, people: 3, change: static reservation => reservation with { TimeLimit = TimeSpan.FromSeconds(30) });
        var clients = StartMatch(room);
        AdvanceTime(20);
        clients[2].Dispose();
        clients[1].IsHung = true;
        clients[0].Receive<PlayerLeft>();
        // The player can still come back to the match.
        Assert.False(Server.Rooms.CanGetResult(room.Rid, 103));
        // Together with the 20 seconds above this makes 32, just past the limit of 30.
        AdvanceTime(12);
        clients[0].Receive<MatchOver>();
        clients[0].Dispose();
        // By now the client has been silent for 22 seconds. In
        // RoomIsKeptForItsPlayersUntilTimeout, 13 seconds were enough to lose the connection, but
        // here the end of the match still has to get through.
        AdvanceTime(10);
        Assert.True(clients[1].IsOpen);
        clients[1].Receive<MatchOver>();
        // The end of the match settles it for player 103 as well, who left and didn't come back.
        Assert.All([101, 102, 103], uuid => Assert.True(Server.Rooms.CanGetResult(room.Rid, uuid)));
        clients[1].Dispose();
        // Moves time on in steps of a tenth of a second until the room is gone. Wait returns
        // false, so only an empty list ends the loop early. The 60 seconds are real time.
        Assert.True(SpinWait.SpinUntil(() => Server.Rooms.All.Count == 0 || Wait(), TimeSpan.FromSeconds(60)));

        bool Wait()
        {
            AdvanceTime(0.1);
            return false;
        }
    }

    [Fact]
    public void DatagramsWorkOnEveryServerAddress()
    {
        // Starts a server of its own, because this one listens on all addresses. Nothing is
        // reserved on it, so joining without a reservation has to be allowed.
        using var server = GameServer.Start(Server.Options with { Address = IPAddress.Any, AllowsJoiningWithoutReservation = true });
        // Two loopback addresses lead to the same server. Opening datagrams through both shows
        // that the exchange doesn't depend on one fixed address.
        foreach (var address in new[] { "127.0.0.1", "127.0.0.2" })
        {
            using var client = new BattleClient(server, 7, to: address);
            client.SendJoinRequest(new ReservedRoom(address, "", BattleEntryMode.T1Melee, []), token: 0);
            client.OpenDatagrams(client.Receive<UdpInfo>());
        }
    }

    /// <summary>Friends come and go until the host starts. From then on the match has a fighter for each of them.</summary>
    [Fact]
    public void LeavingDuringCountdownAddsBot()
    {
        var friends = JoinAll(Reserve(BattleEntryMode.CreateRoom, people: 3));
        // This friend leaves before the start and must not get a bot, which the last check of the
        // test confirms.
        Leave(friends[1]);
        friends[0].Send(new StartCustomMatch());
        // The start has to be handled before the next friend leaves, or that friend would count as
        // gone before the match.
        friends[0].PingAndWait();
        Leave(friends[2]);
        AdvanceTime(7.1);
        friends[0].Send(s_next);
        // Only player 103 left during the countdown. The fighter is entered, the level is loaded
        // and the fighter is then handed to a bot.
        Assert.Equal(103, friends[0].Receive<PlayerEntered>().Uuid);
        friends[0].Receive<LoadLevel>();
        Assert.Equal(3, friends[0].Receive<PlayerLeft>().Id);
        Assert.False(friends[0].HasReceived<PlayerLeft>());

        // Cancels the expectation first, so the server takes this as leaving on purpose and not as
        // a lost connection. Reading PlayerLeft here also keeps it from being mistaken for the
        // later one.
        void Leave(BattleClient friend)
        {
            Server.Rooms.StopExpecting(friend.Uuid);
            friend.Dispose();
            friends[0].Receive<PlayerLeft>();
        }
    }

    /// <summary>Friends come and go, and take each other's seats.</summary>
    [Fact]
    public void SeatIsKeptForItsLastPlayerAfterConnectionLoss()
    {
        var room = Reserve(BattleEntryMode.CreateRoom, people: 1);
        var host = JoinAll(room)[0];
        foreach (var friend in new[] { 102, 103 })
        {
            Assert.Equal(SeatResult.Granted, Server.Rooms.RequestSeat(room.Vid, friend, out var ticket));
            using var guest = Connect(friend);
            Assert.Equal(2, guest.Enter(ticket!).Id);
            // Disposed before the end of the block, because the host hears of it only then, and
            // the next friend needs the seat. The using declaration covers a check that fails
            // earlier.
            guest.Dispose();
            host.Receive<PlayerLeft>();
        }
        host.Dispose();
        WaitUntilEmpty();
        // Both guests had seat 2, so only the later one, 103, can return to it. Player 102 no
        // longer has a claim.
        Assert.Equal([101, 103], Server.Rooms.All.Single().RejoinablePlayers);
    }

    [Fact]
    public void EmptyRoomKeepsSeatsOfDisconnectedPlayersOnly()
    {
        var room = Reserve(BattleEntryMode.CreateRoom, people: 2);
        var friends = JoinAll(room);
        friends[0].Send(new StartCustomMatch());
        AdvanceTime(7.1);
        friends[0].Send(s_next);
        Load(friends);
        // Player 102 leaves on purpose, while 101 below merely loses the connection. Only the seat
        // of 101 stays taken.
        Server.Rooms.StopExpecting(102);
        friends[1].Dispose();
        friends[0].Receive<PlayerLeft>();
        friends[0].Dispose();
        WaitUntilEmpty();
        Assert.Equal(1, Server.Rooms.All.Single().TakenSeats);
    }

    [Fact]
    public void MatchDoesntWaitForPlayersWhoCanceled()
    {
        var room = Reserve(BattleEntryMode.T1Melee, people: 3);
        var (first, gone) = (Connect(101), Connect(102));
        first.Enter(room);
        first.Send(s_next);
        // Player 101 is already in the room, and canceling doesn't remove a connected player: the
        // level is loaded for this client at the end.
        Server.Rooms.StopExpecting(101);
        Server.Rooms.StopExpecting(102);
        gone.SendJoinRequest(room);
        Assert.True(gone.WaitForClose());
        // Player 103 is still expected, so the match can't begin yet.
        Assert.False(first.HasReceived<LoadLevel>());
        // A reservation elsewhere shows that 103 isn't coming. The room then has nobody left to
        // wait for and starts without the usual delay.
        Reserve(BattleEntryMode.T1Melee, people: 0, change: static reservation => reservation with { Seats = [new(103)] });
        AdvanceTime(0.1);
        Load(first);
    }

    [Fact]
    public void HungHostIsReplacedWithinThreeSeconds()
    {
        var room = Reserve(BattleEntryMode.T1Melee, people: 2);
        var clients = new[] { Connect(101), Connect(102) };
        foreach (var client in clients)
        {
            client.Enter(room);
            // With datagrams open, silence is noticed much sooner. The tests that don't open them
            // advance 8 seconds before they expect a new host.
            client.OpenDatagrams(client.Receive<UdpInfo>());
        }
        clients[0].Send(s_next);
        Load(clients);
        // A host who is still responding must not be replaced, however long the level takes.
        AdvanceTime(20);
        Assert.False(clients[1].HasReceived<HostAssigned>());

        clients[0].IsHung = true;
        AdvanceTime(2.9);
        clients[1].Receive<HostAssigned>();
        // The old host is told as well, so that it doesn't go on acting as host when it recovers.
        clients[0].Receive<HostRevoked>();
    }

    [Fact]
    public void RejoinedSpectatorDoesntBecomeHost()
    {
        var room = Reserve(BattleEntryMode.T1Melee, people: 3);
        var clients = StartMatch(room);
        clients[1].Dispose();
        clients[0].Receive<PlayerLeft>();
        Server.Rooms.RequestSeat(room.Vid, 102, out var ticket);
        // Player 102 would be next in line as host, but came back in the middle of a level and
        // only watches. The role has to go to 103.
        Connect(102).Enter(ticket!);
        clients[0].Dispose();
        clients[2].Receive<HostAssigned>();
    }

    /// <summary>In the hung host's own copy of the match, the other players may have died meanwhile.</summary>
    [Fact]
    public void RequestsOfHungHostAreIgnored()
    {
        var clients = StartMatch(Reserve(BattleEntryMode.T1Melee, people: 2));
        clients[0].IsHung = true;
        AdvanceTime(8);
        clients[1].Receive<HostAssigned>();
        clients[0].IsHung = false;
        clients[0].Send(s_next);
        // Longer than the 4 to 6 seconds after which UnanimousRequestsDecideWithoutHost sees
        // requests granted without the host, so the request was dropped and not just delayed.
        AdvanceTime(7);
        Assert.False(clients[1].HasReceived<LoadLevel>());
    }

    [Fact]
    public void ReappointedHostCountsAsPlaying()
    {
        var clients = StartMatch(Reserve(BattleEntryMode.T1Melee, people: 3));
        clients[0].IsHung = true;
        AdvanceTime(8);
        clients[1].Receive<HostAssigned>();
        clients[0].IsHung = false;
        AdvanceTime(1);
        clients[1].Dispose();
        // Two messages in order: the role was taken away during the silence and is given back when
        // the second player leaves.
        clients[0].Receive<HostRevoked>();
        clients[0].Receive<HostAssigned>();
        // If the host didn't count as playing, this single request would speak for everybody and
        // load the next level.
        clients[2].Send(s_next);
        AdvanceTime(1);
        Assert.False(clients[2].HasReceived<LoadLevel>());
    }

    [Fact]
    public void LatecomerSpectatesUntilNextLevel()
    {
        var room = Reserve(BattleEntryMode.T1Melee, people: 2, bots: 1);
        var (first, late) = (Connect(101), Connect(102));
        first.Enter(room);
        first.Send(s_next);
        // Long enough for the server to stop waiting for the second player and load the level
        // without them.
        AdvanceTime(16);
        first.Receive<LoadLevel>();

        // While a level is being built, there is nothing to show the latecomer yet.
        late.SendJoinRequest(room);
        Assert.False(late.HasReceived<JoinReply>());
        first.SendLevelLoaded();
        first.Receive<BeginCountDown>();
        // The reply that was held back arrives shortly after the countdown begins, and names the
        // level to watch.
        AdvanceTime(1.2);
        Assert.True(late.Receive<JoinReply>().LevelIndex > 0);
        AdvanceTime(3);
        // Requests from a spectator don't count. Neither a new level nor the end of the match may
        // follow.
        late.Send(s_next);
        late.Send(new MatchOverRequest());
        Assert.False(late.HasReceived<BeginLevel>() || first.HasReceived<LoadLevel>() || first.HasReceived<MatchOver>());
        first.Send(s_next);
        // From this level on the latecomer plays, so the level is loaded by both.
        Load(first, late);
    }

    [Fact]
    public void RaceRejectsLatecomers()
    {
        var room = Reserve(BattleEntryMode.T1Parkour, people: 2);
        var first = Connect(101);
        first.Enter(room);
        first.Send(s_next);
        // As in other modes, the race starts without the missing player after about 15 seconds.
        // Here it can't be entered afterwards, not even to watch.
        AdvanceTime(15.5);
        Load(first);
        var late = Connect(102);
        late.SendJoinRequest(room);
        Assert.True(late.Receive<EnterRoomError>().IsTooLate);
    }

    [Fact]
    public void RaceHasNoTimeLimitAndIsControlledByHost()
    {
        var clients = StartMatch(Reserve(BattleEntryMode.T1Parkour, people: 3));
        AdvanceTime(5);
        clients[1].Send(s_next);
        Assert.False(clients[1].HasReceived<LoadLevel>());
        clients[0].Send(s_next);
        // The races expected in this mode are levels 20 and 21.
        Assert.InRange(Load(clients).LevelIndex, 20, 21);
        // Much longer than the match limits set in the tests above. The check below finds no end
        // of the match, no time message and no further level, even after the host's request.
        AdvanceTime(400);
        clients[0].Send(new MatchOverRequest());
        foreach (var data in clients[1].TakeReceived())
        {
            Assert.False(data is [1, 7, (byte)CustomMsgType.game_round_over or (byte)CustomMsgType.game_sync_time or (byte)CustomMsgType.load_scene_level, ..]);
        }

        // The fighter of the player who left is removed, and so is the seat.
        clients[2].Dispose();
        clients[0].Receive<PlayerLeft>();
        // The host could act for a bot, so the missing pick-up shows that no bot has taken over
        // fighter 3.
        clients[0].Send(new PickUpRequest(3, 7));
        clients[0].PingAndWait();
        Assert.False(clients[1].HasReceived<WeaponPickedUp>());
        Assert.Null(Server.Rooms.FindRoomOf(103));
        Assert.Equal([103], Server.Rooms.All.Single().NonRejoinablePlayers);
    }

    [Theory]
    [InlineData(BattleEntryMode.T2V2, true)]
    [InlineData(BattleEntryMode.T1WildMelee, false)]
    [InlineData(BattleEntryMode.T1MeleePK, false)]
    public void MatchEndsWhenHostRequestsIt(BattleEntryMode mode, bool hasMoreLevels)
    {
        var clients = StartMatch(Reserve(mode, people: 2));
        // Right after the start even the host's request has no effect. The same request ends the
        // match further down, when more time has passed.
        clients[0].Send(new MatchOverRequest());
        clients[0].PingAndWait();
        Assert.False(clients[1].HasReceived<MatchOver>());
        AdvanceTime(4);
        clients[0].Send(s_next);
        clients[0].PingAndWait();
        // Only the first of the three modes has another level to go to. In the others the request
        // is ignored and the match stays in its single level.
        Assert.Equal(hasMoreLevels, clients[0].HasReceived<LoadLevel>());
        if (hasMoreLevels)
        {
            // Lets the announcement of the level reach the second client before that client
            // reports it as loaded.
            clients[1].PingAndWait();
            clients[0].SendLevelLoaded();
            clients[1].SendLevelLoaded();
            AdvanceTime(5);
        }
        clients[1].Send(new MatchOverRequest());
        Assert.False(clients[1].HasReceived<MatchOver>());
        clients[0].Send(new MatchOverRequest());
        clients[0].PingAndWait();
        Assert.True(clients[1].HasReceived<MatchOver>());
    }

    [Fact]
    public void OnlyHostOrMajorityEndsLevel()
    {
        var clients = StartMatch(Reserve(BattleEntryMode.T1Melee, people: 4));
        AdvanceTime(4);
        clients[3].Send(s_next with { KingId = 4 });
        clients[3].Send(new MatchOverRequest());
        // Two of four players have now asked for the next level, which isn't a majority, and the
        // host isn't among them.
        clients[2].Send(s_next with { KingId = 1 });
        AdvanceTime(1);
        Assert.False(clients[1].HasReceived<LoadLevel>() || clients[1].HasReceived<MatchOver>());
        // The third request makes it three of four. King 1 has two votes and king 4 has one, so 1
        // is chosen.
        clients[1].Send(s_next with { KingId = 1 });
        Assert.Equal(1, Load(clients).KingId);

        // The host disconnects without a vote, and the next host has already voted.
        AdvanceTime(4);
        // A single vote from a player who isn't the host changes nothing for now.
        clients[1].Send(s_next with { KingId = 2 });
        clients[1].PingAndWait();
        Assert.False(clients[2].HasReceived<LoadLevel>());
        clients[0].Dispose();
        clients[1].Receive<PlayerLeft>();
        // The second player has become the host, so the vote given earlier now decides, without
        // being sent again.
        AdvanceTime(0.2);
        Assert.Equal(2, clients[2].Receive<LoadLevel>().KingId);
    }

    [Theory]
    [InlineData(BattleEntryMode.T1Melee, 2)]
    [InlineData(BattleEntryMode.T1Parkour, 3)]
    [InlineData(BattleEntryMode.T1MeleePK, 2)]
    public void UnanimousRequestsDecideWithoutHost(BattleEntryMode mode, int people)
    {
        var clients = StartMatch(Reserve(mode, people));
        if (mode != BattleEntryMode.T1MeleePK)
        {
            clients[^1].Send(s_next);
            // Requests without the host take effect between 4 and 6 seconds after all the other
            // players agree. With three people that is when the second request arrives. With two
            // people the first one starts the wait, and repeating it after 4 seconds must not
            // start it over.
            AdvanceTime(people > 2 ? 6 : 4);
            clients[1].Send(s_next);
            AdvanceTime(people > 2 ? 4 : 0);
            Assert.False(clients[0].HasReceived<LoadLevel>());
            AdvanceTime(2);
            Load(clients);
        }
        AdvanceTime(4);
        foreach (var client in clients[1..])
        {
            client.Send(new MatchOverRequest());
        }
        // The same wait applies to the end of the match: nothing after 4 seconds, a decision after
        // 6.
        AdvanceTime(4);
        Assert.False(HasEnded());
        AdvanceTime(2);
        // Where the last one standing wins a level, players can only end the match in a boss level.
        Assert.Equal(mode != BattleEntryMode.T1Melee, HasEnded());
        Assert.False(clients[0].HasReceived<RaceEnded>());
        // A host who is still running may finish the race, so the room stays open. A silent host isn't running.
        Assert.Equal(mode != BattleEntryMode.T1MeleePK, Server.Rooms.FindRoomOf(102) is not null);
        // Once the silent host is replaced, nobody in the race can still finish, so that room
        // closes too. The melee room remains, because its match wasn't ended.
        clients[0].IsHung = true;
        AdvanceTime(8);
        Assert.Equal(mode == BattleEntryMode.T1Melee, Server.Rooms.FindRoomOf(102) is not null);

        // Races announce their end with a message of their own, so the check depends on the mode.
        bool HasEnded() => mode == BattleEntryMode.T1Parkour ? clients[1].HasReceived<RaceEnded>() : clients[1].HasReceived<MatchOver>();
    }

    [Fact]
    public void BossLevelComesLast()
    {
        // With one ordinary level allowed, the first request for another one already leads to the
        // boss level.
        var room = Reserve(BattleEntryMode.T1Melee, people: 2, change: static reservation => reservation with { MaxLevels = 1, Boss = BossLevelKind.Machine });
        var clients = StartMatch(room);
        AdvanceTime(4);
        clients[0].Send(s_next);
        foreach (var client in clients)
        {
            Assert.Equal(30, client.Receive<LoadLevel>().LevelIndex);
            client.SendLevelLoaded();
        }
        Assert.Equal(2, clients[0].Receive<BossLevel>().Kind);
        // The host reports a second time, after being told about the boss. The level then begins
        // in less than a second.
        clients[0].SendLevelLoaded();
        clients[0].PingAndWait();
        AdvanceTime(0.7);
        clients[1].Receive<BeginLevel>();
        clients[1].Dispose();
        clients[0].Receive<PlayerLeft>();
        // Those who leave during the boss level can't return. They get no new ticket, and the old
        // reservation doesn't let them in either.
        Assert.Equal((0, 102), (Server.Rooms.All.Single().RejoinablePlayers.Count, Server.Rooms.All.Single().NonRejoinablePlayers.Single()));
        Assert.Equal(SeatResult.Unavailable, Server.Rooms.RequestSeat(room.Vid, 102, out _));
        var late = Connect(102);
        late.SendJoinRequest(room);
        Assert.True(late.WaitForClose());
        AdvanceTime(4);
        clients[0].Send(new LoadLevelRequest(SpecialLevelIds.AfterBoss, KingId: 1, CustomMapId: 3));
        clients[0].Send(new MatchOverRequest());
        // The pattern has no trailing "..", so the message must consist of exactly these three
        // bytes.
        Assert.Contains(clients[0].TakeReceived(), static bytes => bytes is [1, 7, (byte)CustomMsgType.game_round_over]);
    }

    [Fact]
    public void CustomRoomUsesRulesOfItsHost()
    {
        // Replaces the source of maps before the room is reserved, so the numbers used below have
        // known properties.
        Server.Rooms.Maps = new TestMapPool();
        var room = Reserve(BattleEntryMode.CreateRoom, people: 1, change: static reservation => reservation with { Name = "ours" });
        var host = JoinAll(room)[0];
        host.Send(new NormalRulesChanged(OfficialMaps: false, PublishedMaps: false, HostMaps: true, OthersMaps: false,
            EndCondition: 2, EndLimit: 2, KillScore: 1, KingScore: 3, IsOpen: true));
        host.PingAndWait();
        Assert.True(Assert.Single(Server.Rooms.All).IsOpen);
        // The host and three guests fill all four seats, so the next request is refused.
        var guests = new[] { Guest(102), Guest(103), Guest(104) };
        Assert.Equal(SeatResult.Full, Server.Rooms.RequestSeat(room.Vid, 105, out _));

        // A guest can't remove anybody, which is why guests[0], uuid 102, is still connected
        // below. The host's request works and also bans the player.
        guests[2].Send(new KickPlayer(102));
        host.Send(new KickPlayer(104));
        Assert.Equal(104, guests[2].Receive<KickPlayer>().Uuid);
        AdvanceTime(1.2);
        Assert.True(guests[2].WaitForClose());
        Assert.True(guests[0].IsOpen);
        guests[0].Receive<PlayerLeft>();
        Assert.Equal(SeatResult.Banned, Server.Rooms.RequestSeat(room.Vid, 104, out _));

        // Only the host's own maps are allowed, and the match is over after two levels: the first
        // two requests load one each, and the third ends the match.
        host.Send(new NormalRules(OfficialMaps: false, PublishedMaps: false, HostMaps: true, OthersMaps: false, EndCondition: 2, EndLimit: 2));
        // Of the three maps offered, only 501 is usable: 999 doesn't exist in the pool, and 502
        // comes from a guest.
        host.Send(new OfferMaps([501, 999]));
        guests[0].Send(new OfferMaps([502]));
        guests[0].PingAndWait();
        host.Send(new StartCustomMatch());
        guests[0].Receive<StartCustomMatch>();
        guests[0].Send(new PreloadRequest());
        Assert.Equal([501L], guests[0].Receive<PreloadMaps>().CustomMapIds);
        guests[0].Send(s_next);
        guests[0].PingAndWait();
        Assert.False(host.HasReceived<LoadLevel>());
        AdvanceTime(7.1);
        BattleClient[] all = [host, guests[0], guests[1]];
        // The only usable map is also announced as the next one, since there is nothing to
        // alternate with.
        Assert.Equal(new LoadLevel(14, KingId: 0, CustomMapId: 501, NextCustomMapId: 501, LevelNumber: 1), Load(all));
        AdvanceTime(4);
        host.Send(s_next);
        Assert.Equal(15, Load(all).LevelIndex);
        AdvanceTime(4);
        // The seat of the banned player is free, so a new player still gets a ticket during the
        // last level. By the time this client arrives, the match is ending.
        Assert.Equal(SeatResult.Granted, Server.Rooms.RequestSeat(room.Vid, 105, out var lateTicket));
        host.Send(s_next);
        host.PingAndWait();
        var late = Connect(105);
        late.SendJoinRequest(lateTicket!);
        late.PingAndWait();
        AdvanceTime(0.6);
        host.Receive<MatchOver>();
        // Nobody has to wait if they can't join any more.
        Assert.True(late.Receive<EnterRoomError>().IsTooLate);

        // The same number leads into a fresh room.
        Assert.Equal(SeatResult.Granted, Server.Rooms.RequestSeat(room.Vid, 102, out var again));
        Assert.NotEqual(room.Rid, again!.Rid);
        // The ban belongs to the number and not to the single room, so it carries over.
        Assert.Equal(SeatResult.Banned, Server.Rooms.RequestSeat(room.Vid, 104, out _));

        BattleClient Guest(long uuid)
        {
            Assert.Equal(SeatResult.Granted, Server.Rooms.RequestSeat(room.Vid, uuid, out var ticket));
            var guest = Connect(uuid);
            guest.Enter(ticket!);
            return guest;
        }
    }

    [Fact]
    public void FreeSeatsGoToFirstArrivals()
    {
        var room = Reserve(BattleEntryMode.CreateRoom, people: 1);
        var host = JoinAll(room)[0];
        // Nine tickets are issued for three free seats. A ticket alone doesn't reserve one:
        // whoever arrives first gets it.
        var tickets = Enumerable.Range(102, 9).ToDictionary(static uuid => uuid, uuid =>
        {
            Assert.Equal(SeatResult.Granted, RequestSeat(uuid, Priority.NewAccount, out var ticket));
            return ticket!;
        });
        AdvanceTime(6);
        BattleClient[] friends = [.. new[] { 108, 109, 110 }.Select(ConnectAndJoin)];
        var late = Connect(102);
        late.SendJoinRequest(tickets[102]);
        // This player is refused because the room is full, and not because the match has gone too
        // far.
        Assert.False(late.Receive<EnterRoomError>().IsTooLate);
        AdvanceTime(1.1);
        Assert.True(late.WaitForClose());
        // A higher priority doesn't push out anybody who is already inside.
        Assert.Equal(SeatResult.Full, RequestSeat(111, Priority.RegularPlayer, out _));
        Assert.False(host.HasReceived<PlayerLeft>());
        Assert.All(friends, static friend => Assert.True(friend.IsOpen));

        friends[0].Dispose();
        host.Receive<PlayerLeft>();
        // The ticket issued at the beginning is still good once a seat becomes free.
        ConnectAndJoin(103);

        SeatResult RequestSeat(int uuid, Priority priority, out ReservedRoom? ticket) =>
            Server.Rooms.RequestSeat(room.Vid, new Requester(IPAddress.Loopback, uuid, priority), out ticket);

        BattleClient ConnectAndJoin(int uuid)
        {
            var client = Connect(uuid);
            client.Enter(tickets[uuid]);
            return client;
        }
    }

    [Fact]
    public void OccupiedRoomsAreNeverEvicted()
    {
        // The opener has the priority of a new account, while the rooms below are opened by
        // regular players. If occupied rooms could make way, this one would be a likely candidate.
        var friends = JoinAll(Reserve(BattleEntryMode.CreateRoom, people: 2, change: reservation => reservation with
        {
            Opener = CreateRequester(0, Priority.NewAccount),
            Seats = [.. reservation.Seats.Select(static seat => seat with { Requester = new(IPAddress.Loopback, seat.Uuid) })],
        }));
        // Opens 49 more rooms. Each has its own address and uuid, so they don't count as requests
        // of one person.
        for (var i = 1; i < 50; i++)
        {
            Server.Rooms.Reserve(new(BattleEntryMode.CreateRoom, [new(1000 + i)]) { Opener = CreateRequester(i, Priority.RegularPlayer) });
        }
        AdvanceTime(1);
        Assert.All(friends, static friend => Assert.True(friend.IsOpen));

        static Requester CreateRequester(int number, Priority priority) => new(IPAddress.Parse($"10.0.1.{number}"), 1000 + number, priority);
    }

    [Fact]
    public void PlayerIsRegularTwentyHoursAfterFirstMatch()
    {
        using var database = new Database(null);
        var regularPlayers = new RegularPlayers(database, new ServerQuotas(Clock).NewRegularPlayers, Clock);
        var friend = new AccountStore(database, TextFilter.WithoutWordList).Login([1], IPAddress.Loopback, static () => new Profile()).Uuid;
        // The event may be raised on another thread, so the test waits for this signal. It is set
        // after the match is recorded, which makes the checks below see the record.
        using var hasEnded = new ManualResetEventSlim();
        Server.Rooms.MatchEnded += players =>
        {
            regularPlayers.RecordMatch(players);
            hasEnded.Set();
        };
        var client = JoinAll(Reserve(BattleEntryMode.CreateRoom, people: 0, change: reservation => reservation with { Seats = [new(friend)] }))[0];
        client.Send(new StartCustomMatch());
        AdvanceTime(7.1);
        client.Send(s_next);
        Load(client);
        // The only player leaves, and that ends the match.
        client.Dispose();
        Assert.True(hasEnded.Wait(TimeSpan.FromSeconds(60)));
        // 19 hours are too few, and 2 more make 21, so the two checks enclose the limit of 20
        // hours.
        Clock.Advance(TimeSpan.FromHours(19));
        Assert.False(regularPlayers.Has(friend));
        Clock.Advance(TimeSpan.FromHours(2));
        Assert.True(regularPlayers.Has(friend));
    }

    [Fact]
    public void PlayersOwnRacesComeFirst()
    {
        Server.Rooms.Maps = new TestMapPool();
        var host = JoinAll(Reserve(BattleEntryMode.CreateRoom, people: 1))[0];
        host.Send(new RaceRules());
        host.Send(new OfferMaps([501, 502]));
        host.Send(new StartCustomMatch());
        host.Send(new PreloadRequest());
        // 501 was offered first but is odd and so not a race. Under race rules 502 has to lead the
        // list. What follows it isn't checked.
        Assert.Equal(502, host.Receive<PreloadMaps>().CustomMapIds[0]);
    }

    [Fact]
    public void UnreservedRoomsWorkForDevelopers()
    {
        using var server = GameServer.Start(Server.Options with { AllowsJoiningWithoutReservation = true });
        var room = new ReservedRoom("mine", "", BattleEntryMode.T1Melee, []);
        using var first = new BattleClient(server, 7);
        using var second = new BattleClient(server, 8);
        first.SendJoinRequest(room, token: 0);
        // The first client must be in the room before the second asks to join, or the ids could be
        // swapped.
        first.Receive<HostAssigned>();
        second.SendJoinRequest(room, token: 0);
        Assert.Equal(2, second.Receive<JoinReply>().Id);
    }

    /// <summary>The rooms notice the end of a connection a moment later.</summary>
    private void WaitUntilEmpty() =>
        Assert.True(SpinWait.SpinUntil(() => Server.Rooms.All.Single().Players.Count == 0, TimeSpan.FromSeconds(60)));

    /// <summary>
    /// Answers from the number alone. As a race, 502 gives 502 and 501 gives 0. As another kind it
    /// is the other way round. From 600 on, the revision is 0 for both.
    /// </summary>
    private sealed class TestMapPool : IMapPool
    {
        public bool Exists(long map) => map < 600;

        /// <summary>Even numbers are races.</summary>
        public long GetCurrentRevisionId(long map, LevelKind kind) => Exists(map) && map % 2 == 0 == (kind == LevelKind.Race) ? map : 0;

        /// <summary>
        /// Ignores its arguments and returns a map that Exists denies, so a picked map can't be
        /// confused with one that players offered.
        /// </summary>
        public IReadOnlyList<long> Pick(LevelKind kind, bool areOfficial, int maxMaps) => [700];
    }
}
