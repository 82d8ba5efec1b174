using System.Net;
using System.Text.Json;
using System.Text.RegularExpressions;
using Wire.Battle;

namespace Server.Tests;

/// <summary>
/// Friends who change their minds, and those who want the same at the same moment. On the server the names of Ann, Bob and Cid are 0, 1 and 2. In requests,
/// "call" is a friend to invite, "with" the code of a party and "wish" the request's number. With "alone", a player whom nobody joins gets a match on their
/// own computer. "fallen_from" is the room to which the connection was lost. The reason "said" means that a friend has declined.
/// </summary>
public sealed class MatchRequestTests : RoomTest
{
    private readonly List<GatewayClient> _clients = [];

    private GatewayClient Ann => GetClient(0);

    private GatewayClient Bob => GetClient(1);

    private GatewayClient Cid => GetClient(2);

    public override void Dispose()
    {
        _clients.ForEach(static client => client.Dispose());
        base.Dispose();
    }

    [Theory]
    [InlineData("match", "\"mode\":6")]
    [InlineData("create", "\"name\":\"x\"")]
    public void MutualInvitationsLeadToSameRoom(string method, string body)
    {
        var first = Ann.SendRequest(method, $$"""{{{body}},"with":"a","call":{{Bob.Uuid}},"wish":3}""")!;
        var second = Bob.SendRequest(method, $$"""{"mode":1,"with":"b","call":{{Ann.Uuid}},"wish":8}""")!;
        if (method == "match")
        {
            (first, second) = (Ann.Receive("enter"), Bob.Receive("enter"));
        }
        Assert.Equal((GetRoom(first), "3", "8"), (GetRoom(second), GetRequestNumber(first), GetRequestNumber(second)));
    }

    /// <summary>The match begins between Ann's two requests.</summary>
    [Fact]
    public void RepeatedRequestKeepsMatch()
    {
        Bob.SendRequest("match", """{"mode":6,"wish":1}""");
        Ann.SendRequest("match", """{"mode":6,"wish":1}""");
        Assert.Equal(GetRoom(Bob.Receive("enter")), GetRoom(Ann.SendRequest("match", """{"mode":6,"wish":2}""")!));
    }

    [Fact]
    public void RepeatedRequestsAreIdempotent()
    {
        var room = GetRoom(Ann.SendRequest("create", $$"""{"call":{{Cid.Uuid}},"wish":1}""")!);
        Assert.Equal(room, GetRoom(Ann.SendRequest("create", $$"""{"call":{{Cid.Uuid}},"wish":2}""")!));
        Assert.Equal(room, GetRoom(Cid.SendRequest("answer", $$"""{"uuid":{{Ann.Uuid}},"yes":true,"wish":1}""")!));

        Bob.SendRequest("knock", $$"""{"uuid":{{Ann.Uuid}},"wish":1}""");
        Assert.Equal("""{"wish":2}""", Bob.SendRequest("knock", $$"""{"uuid":{{Ann.Uuid}},"wish":2}"""));
        Ann.SendRequest("list", "{}");
        Assert.Equal(1, Ann.TakePushedMessages().Count(static message => message.Method is "knock" or "gone"));
        // Pressing "let in" twice has the same effect as once.
        Ann.SendRequest("answer", $$"""{"uuid":{{Bob.Uuid}},"yes":true}""");
        Assert.Equal("{}", Ann.SendRequest("answer", $$"""{"uuid":{{Bob.Uuid}},"yes":true}"""));
        var entry = Bob.Receive("enter");
        Assert.Equal((room, "2"), (GetRoom(entry), GetRequestNumber(entry)));
    }

    [Fact]
    public void PlayerWaitingForRematchIsToldWhoLeaves()
    {
        foreach (var client in new[] { Ann, Bob, Cid })
        {
            client.SendRequest("match", """{"mode":6,"wish":1}""");
        }
        // Ann and Bob have played their duel.
        AdvanceTime(61);
        Ann.SendRequest("match", """{"mode":6,"wish":2}""");
        AdvanceTime(8);
        Bob.SendRequest("cancel", "{}");
        Clock.FireTimers();
        Ann.SendRequest("list", "{}");
        Assert.Equal(["enter", "waits", "no", "waits"], Ann.TakePushedMessages().Select(static message => message.Method).TakeLast(4));
        AdvanceTime(6);
        Clock.FireTimers();
        Assert.Equal("2", GetRequestNumber(Ann.Receive("enter")));
    }

    [Fact]
    public void UnnumberedRequestsDontInterruptMatch()
    {
        StartMatch(Reserve(BattleEntryMode.T1MeleePK, 0, change: reservation => reservation with { Seats = [new(Ann.Uuid), new(Bob.Uuid)] }));
        Assert.Contains("playing", Ann.SendRequest("match", """{"mode":6}"""));
        Assert.Contains("playing", Ann.SendRequest("invite", $$"""{"uuid":{{Cid.Uuid}},"mode":6}"""));
        Assert.Equal("""{"wish":1}""", Ann.SendRequest("match", """{"mode":6,"wish":1}"""));
    }

    [Fact]
    public void InviterIsToldWhoDeclines()
    {
        Ann.SendRequest("match", $$"""{"mode":4,"with":"a","call":{{Bob.Uuid}},"wish":1}""");
        Ann.SendRequest("match", $$"""{"mode":4,"with":"a","call":{{Cid.Uuid}},"wish":2}""");
        Bob.SendRequest("answer", $$"""{"uuid":{{Ann.Uuid}}}""");
        // The other friend may still come.
        Assert.Equal("""{"name":"1","why":"said"}""", Ann.Receive("no"));
        // Creating a room also declines the invitation.
        Cid.SendRequest("create", "{}");
        Assert.Equal("""{"name":"2","wish":2}""", Ann.Receive("no"));
    }

    [Fact]
    public void WaitingPlayersAreToldWhoIsMissing()
    {
        Ann.SendRequest("match", $$"""{"mode":1,"call":{{Bob.Uuid}},"wish":1}""");
        Ann.SendRequest("match", $$"""{"mode":1,"call":{{Cid.Uuid}},"wish":2}""");
        Assert.Equal(("""{"names":["1"],"wish":1}""", """{"names":["1","2"],"wish":2}"""), (Ann.Receive("waits"), Ann.Receive("waits")));
        Bob.SendRequest("answer", $$"""{"uuid":{{Ann.Uuid}},"yes":true,"wish":7}""");
        Clock.FireTimers();
        Assert.Equal("""{"name":"1"}""", Ann.Receive("yes"));
        Assert.Equal(("""{"names":["2"],"wish":2}""", """{"names":["2"],"wish":7}"""), (Ann.Receive("waits"), Bob.Receive("waits")));
        // Others who look for the same kind of match may join, too.
        Cid.SendRequest("answer", $$"""{"uuid":{{Ann.Uuid}}}""");
        Clock.FireTimers();
        Assert.Equal("""{"names":[],"wish":7}""", Bob.Receive("waits"));
    }

    [Fact]
    public void DuelStartsWithFirstFriendWhoAccepts()
    {
        Ann.SendRequest("match", $$"""{"mode":6,"call":{{Bob.Uuid}}}""");
        Ann.SendRequest("match", $$"""{"mode":6,"call":{{Cid.Uuid}}}""");
        Bob.SendRequest("answer", $$"""{"uuid":{{Ann.Uuid}},"yes":true}""");
        Assert.Equal(GetRoom(Ann.Receive("enter")), GetRoom(Bob.Receive("enter")));
        Assert.Contains($"{Ann.Uuid}", Cid.Receive("gone"));
    }

    [Fact]
    public void SeatOfInvitedFriendIsKept()
    {
        Ann.SendRequest("match", $$"""{"mode":6,"with":"{{Ann.Uuid}}","call":{{Bob.Uuid}}}""");
        Cid.SendRequest("match", $$"""{"mode":6,"with":"{{Ann.Uuid}}"}""");
        // A duel has no third seat.
        Bob.SendRequest("answer", $$"""{"uuid":{{Ann.Uuid}},"yes":true}""");
        Assert.Equal(GetRoom(Ann.Receive("enter")), GetRoom(Bob.Receive("enter")));
    }

    [Theory]
    [InlineData("cancel", "{}")]
    [InlineData("create", "{}")]
    [InlineData("match", """{"mode":1}""")]
    public void NewRequestWithdrawsInvitation(string method, string body)
    {
        Ann.SendRequest("create", $$"""{"call":{{Bob.Uuid}}}""");
        Assert.Contains("vid", Bob.Receive("invite"));
        Ann.SendRequest(method, body);
        Assert.Contains($"{Ann.Uuid}", Bob.Receive("gone"));
        Assert.Contains("left", Bob.SendRequest("answer", $$"""{"uuid":{{Ann.Uuid}},"yes":true}"""));
    }

    [Fact]
    public void NewRequestReleasesSeat()
    {
        Ann.SendRequest("create", "{}");
        Ann.SendRequest("match", """{"mode":1}""");
        Assert.Null(Server.Rooms.FindRoomOf(Ann.Uuid));
        var room = GetRoom(Ann.SendRequest("create", "{}")!);
        Assert.Equal(room, Server.Rooms.FindRoomOf(Ann.Uuid)?.Vid);
        Ann.SendRequest("cancel", "{}");
        Assert.Null(Server.Rooms.FindRoomOf(Ann.Uuid));
    }

    /// <summary>The list marks a room as missed if the player has left it, or never came, and can still join.</summary>
    [Fact]
    public void DisconnectedPlayerFindsTheirMatch()
    {
        var clients = StartMatch(Reserve(BattleEntryMode.T2V2, 0, change: reservation => reservation with { Seats = [new(Ann.Uuid), new(Bob.Uuid)] }));
        Assert.DoesNotContain("\"missed\":true", Ann.SendRequest("list", "{}"));
        clients[0].IsHung = true;
        AdvanceTime(8);
        Assert.Contains("\"missed\":true", Ann.SendRequest("list", "{}"));
        // The later of the two matches comes first: Ann has just played with its players.
        var later = Reserve(BattleEntryMode.T2V2, 0, change: reservation => reservation with { Seats = [new(Ann.Uuid), new(Cid.Uuid)] });
        StartMatch(later);
        // The game reports the lost connection before the server would notice it. Cid, who can still come back, gets no rewards yet.
        Assert.Contains("\"room\"", Cid.SendRequest("result", $$"""{"report":{},"rid":"{{later.Rid}}","fallen_from":"{{later.Rid}}"}"""));
        var list = Ann.SendRequest("list", $$"""{"fallen_from":"{{later.Rid}}"}""")!;
        Assert.Equal((later.Vid, 2), (GetRoom(list), Regex.Count(list, "\"missed\":true")));
    }

    /// <summary>Ann was alone in the room, which is kept for her.</summary>
    [Fact]
    public void DisconnectedHostCanRejoinRoom()
    {
        var room = Reserve(BattleEntryMode.CreateRoom, 0, change: reservation => reservation with { Seats = [new(Ann.Uuid)] });
        var clients = JoinAll(room);
        clients[0].Send(new StartCustomMatch());
        AdvanceTime(7.1);
        clients[0].Send(new LoadLevelRequest(SpecialLevelIds.Next, 0, 0));
        Load(clients);
        // The game reports the lost connection as soon as she is back in the hub.
        Ann.SendRequest("cancel", $$"""{"fallen_from":"{{room.Rid}}"}""");
        Assert.Contains("\"missed\":true", Ann.SendRequest("list", $$"""{"fallen_from":"{{room.Rid}}"}"""));
    }

    /// <summary>Ann loses her connection in the lobby. Bob, who leaves on purpose, isn't asked to come back.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void DisconnectedPlayerCanRejoinLobby(bool isStarted)
    {
        var room = Reserve(BattleEntryMode.CreateRoom, 0, change: reservation => reservation with { Seats = [new(Cid.Uuid), new(Bob.Uuid), new(Ann.Uuid)] });
        var clients = JoinAll(room);
        if (isStarted)
        {
            clients[0].Send(new StartCustomMatch());
            AdvanceTime(1);
        }
        Ann.SendRequest("cancel", $$"""{"fallen_from":"{{room.Rid}}"}""");
        Assert.Contains("\"missed\":true", Ann.SendRequest("list", $$"""{"fallen_from":"{{room.Rid}}"}"""));
        Bob.SendRequest("cancel", "{}");
        clients[1].Dispose();
        Assert.True(SpinWait.SpinUntil(() => Server.Rooms.FindRoomOf(Bob.Uuid) is null, TimeSpan.FromSeconds(60)));
        Assert.DoesNotContain("\"missed\":true", Bob.SendRequest("list", "{}"));

        // Cid starts the match before Ann is back.
        clients[0].Send(new StartCustomMatch());
        AdvanceTime(7.1);
        clients[0].Send(new LoadLevelRequest(SpecialLevelIds.Next, 0, 0));
        Load(clients[0]);
        Assert.Contains("\"missed\":true", Ann.SendRequest("list", "{}"));
    }

    /// <summary>Bob, the last one there, has left on purpose: nobody would come any more.</summary>
    [Fact]
    public void AbandonedMatchIsNotOffered()
    {
        var room = Reserve(BattleEntryMode.T2V2, 0, change: reservation => reservation with { Seats = [new(Ann.Uuid), new(Bob.Uuid)] });
        var clients = StartMatch(room);
        Assert.Contains("\"missed\":true", Ann.SendRequest("list", $$"""{"fallen_from":"{{room.Rid}}"}"""));
        Bob.SendRequest("cancel", "{}");
        clients[1].Dispose();
        Assert.True(SpinWait.SpinUntil(() => Server.Rooms.FindRoomOf(Bob.Uuid) is null, TimeSpan.FromSeconds(60)));
        Assert.DoesNotContain("\"missed\":true", Ann.SendRequest("list", "{}"));
    }

    /// <summary>Bob is still on the way when Ann leaves, so his request is canceled.</summary>
    [Fact]
    public void InviteeIsNotPenalizedWhenInviterLeaves()
    {
        for (var i = 1; i <= 3; i++)
        {
            Ann.SendRequest("match", $$"""{"mode":6,"call":{{Bob.Uuid}},"wish":{{i}}}""");
            Bob.SendRequest("answer", $$"""{"uuid":{{Ann.Uuid}},"yes":true,"wish":{{i}}}""");
            using var entry = JsonDocument.Parse(Ann.Receive("enter"));
            var player = Connect(Ann.Uuid);
            player.Enter(new(entry.RootElement.GetProperty("rid").GetString()!, "", BattleEntryMode.T1MeleePK,
                [new(1, Ann.Uuid, entry.RootElement.GetProperty("token").GetInt32(), false)]));
            Ann.SendRequest("cancel", "{}");
            player.Dispose();
            Assert.True(SpinWait.SpinUntil(() => Server.Rooms.FindRoomOf(Ann.Uuid) is null, TimeSpan.FromSeconds(60)));
            Clock.FireTimers();
            // The first message only removes the question from his screen.
            Assert.Equal(("", $"{i}"), (GetRequestNumber(Bob.Receive("gone")), GetRequestNumber(Bob.Receive("gone"))));
            AdvanceTime(12);
            Assert.Empty(Server.Rooms.All);
        }
        Assert.True(Server.Rooms.Quotas.MissedMatches.CanTake(new(IPAddress.Loopback, Bob.Uuid)));
    }

    [Fact]
    public void JoiningRoomLeavesRunningMatch()
    {
        ReservedRoom NewRoom() => Reserve(BattleEntryMode.T1Melee, 0, change: reservation => reservation with { Seats = [new(Ann.Uuid), new(Bob.Uuid)] });
        var clients = StartMatch(NewRoom());
        Connect(Ann.Uuid).Enter(NewRoom());
        clients[1].Receive<PlayerLeft>();
        Assert.True(clients[0].WaitForClose());
    }

    [Fact]
    public void KnockReachesAllRoomMembers()
    {
        var room = Reserve(BattleEntryMode.CreateRoom, 0, change: reservation => reservation with { Seats = [new(Ann.Uuid), new(Bob.Uuid)] });
        JoinAll(room);
        var dora = GetClient(3);
        Assert.Equal("""{"wish":5}""", Cid.SendRequest("knock", $$"""{"uuid":{{Bob.Uuid}},"wish":5}"""));
        Assert.Equal("""{"wish":6}""", dora.SendRequest("knock", $$"""{"uuid":{{Ann.Uuid}},"wish":6}"""));
        foreach (var member in new[] { Ann, Bob })
        {
            Assert.Contains($"{Cid.Uuid}", member.Receive("knock"));
            Assert.Contains($"{dora.Uuid}", member.Receive("knock"));
        }
        Bob.SendRequest("answer", $$"""{"uuid":{{dora.Uuid}},"yes":true}""");
        var entry = dora.Receive("enter");
        Assert.Equal((room.Vid, "6"), (GetRoom(entry), GetRequestNumber(entry)));
        Assert.Equal($$"""{"uuid":{{dora.Uuid}}}""", Ann.Receive("gone"));
        // Cid is only refused once all members have declined.
        Bob.SendRequest("answer", $$"""{"uuid":{{Cid.Uuid}}}""");
        Ann.SendRequest("answer", $$"""{"uuid":{{Cid.Uuid}}}""");
        Assert.Equal("""{"name":"0","wish":5,"why":"said"}""", Cid.Receive("no"));
    }

    [Theory]
    [InlineData("join", """{"vid":"1","wish":2}""")]
    [InlineData("match", """{"mode":6,"call":1,"wish":2}""")]
    [InlineData("knock", """{"uuid":1,"wish":2}""")]
    [InlineData("answer", """{"uuid":1,"yes":true,"wish":2}""")]
    public void FailedRequestCancelsPreviousOne(string method, string body)
    {
        Ann.SendRequest("match", """{"mode":6,"wish":1}""");
        Assert.Matches("gone|left", Ann.SendRequest(method, body));
        Bob.SendRequest("match", """{"mode":6}""");
        Cid.SendRequest("match", """{"mode":6}""");
        Assert.Equal(GetRoom(Bob.Receive("enter")), GetRoom(Cid.Receive("enter")));
    }

    /// <summary>Ann's request for a match ends with her connection, although her fighter still has a seat in a room.</summary>
    [Fact]
    public void DisconnectedPlayersAreNotMatched()
    {
        JoinAll(Reserve(BattleEntryMode.CreateRoom, 0, change: reservation => reservation with { Seats = [new(Ann.Uuid)] }));
        Ann.SendRequest("match", """{"mode":6,"wish":1}""");
        Cid.SendRequest("cancel", "{}");
        Ann.Dispose();
        Assert.True(SpinWait.SpinUntil(() => Server.Rooms.Quotas.Players.Count < _clients.Count, TimeSpan.FromSeconds(60)));
        Bob.SendRequest("match", """{"mode":6,"alone":true,"wish":1}""");
        Clock.Advance(TimeSpan.FromSeconds(6));
        Clock.FireTimers();
        Assert.Equal("1", GetRequestNumber(Bob.Receive("alone")));
    }

    /// <summary>Since all connections were lost, Bob has played on his own computer, so the room doesn't wait for him.</summary>
    [Fact]
    public void RoomDoesntWaitForPlayersInLocalMatches()
    {
        var room = Reserve(BattleEntryMode.T1Melee, people: 1, change: reservation => reservation with { Seats = [.. reservation.Seats, new(Bob.Uuid)] });
        Array.ForEach(StartMatch(room), static player => player.Dispose());
        Assert.True(SpinWait.SpinUntil(() => Server.Rooms.All.Single().RejoinablePlayers.Count == 2, TimeSpan.FromSeconds(60)));
        Bob.SendRequest("match", """{"mode":6,"alone":true,"wish":1}""");
        Clock.Advance(TimeSpan.FromSeconds(6));
        Clock.FireTimers();
        Bob.Receive("alone");
        Assert.Equal(SeatResult.Granted, Server.Rooms.RequestSeat(room.Vid, 101, out var ticket));
        var back = Connect(101);
        back.Enter(ticket!);
        back.Send(new LoadLevelRequest(SpecialLevelIds.Next, 0, 0));
        Assert.True(back.HasReceived<LoadLevel>());
    }

    /// <summary>Ann's request has failed, so the others meet without her.</summary>
    [Fact]
    public void PlayersCantInviteThemselves()
    {
        Ann.SendRequest("match", $$"""{"mode":6,"alone":true,"call":{{Ann.Uuid}}}""");
        Assert.Contains("left", Ann.SendRequest("answer", $$"""{"uuid":{{Ann.Uuid}},"yes":true}"""));
        Bob.SendRequest("match", """{"mode":6}""");
        Cid.SendRequest("match", """{"mode":6}""");
        Assert.Equal(GetRoom(Bob.Receive("enter")), GetRoom(Cid.Receive("enter")));
    }

    [Fact]
    public void InvitingFriendWithRoomKnocksThere()
    {
        var room = Reserve(BattleEntryMode.CreateRoom, 0, change: reservation => reservation with { Seats = [new(Ann.Uuid)] });
        JoinAll(room);
        Assert.Equal("""{"wish":1}""", Bob.SendRequest("create", $$"""{"call":{{Ann.Uuid}},"wish":1}"""));
        Assert.Contains($"{Bob.Uuid}", Ann.Receive("knock"));
        // Ann hasn't seen the knock yet.
        Ann.SendRequest("invite", $$"""{"uuid":{{Bob.Uuid}},"vid":"{{room.Vid}}"}""");
        Assert.Equal(room.Vid, GetRoom(Bob.Receive("enter")));
    }

    /// <summary>Players who are fighting have no time for the question.</summary>
    /// <param name="answersAtResults">Whether the members let Cid in while they look at the results: between two matches there is no room to join.</param>
    /// <param name="goesHome">Whether the only member who has agreed doesn't play again.</param>
    [Theory]
    [InlineData(true, false)]
    [InlineData(true, true)]
    [InlineData(false, false)]
    public void KnockIsKeptForNextMatch(bool answersAtResults, bool goesHome)
    {
        var next = new LoadLevelRequest(SpecialLevelIds.Next, 0, 0);
        GatewayClient[] members = [Ann, Bob];
        var room = Reserve(
            BattleEntryMode.CreateRoom, 0, change: reservation =>
                reservation with { Seats = [.. members.Select(static member => new PlannedSeat(member.Uuid))] });
        var clients = JoinAll(room);
        Array.ForEach(members, Join);
        clients[0].Send(new NormalRules(OfficialMaps: true, PublishedMaps: false, HostMaps: false, OthersMaps: false, EndCondition: 2, EndLimit: 1));
        clients[0].Send(new StartCustomMatch());
        clients[0].Send(next);
        clients[0].PingAndWait();
        AdvanceTime(7.1);
        Load(clients);
        Cid.SendRequest("knock", $$"""{"uuid":{{Ann.Uuid}},"wish":4}""");
        AdvanceTime(4);
        clients[0].Send(next);
        clients[0].PingAndWait();
        AdvanceTime(0.6);
        clients[0].Receive<MatchOver>();
        if (answersAtResults)
        {
            Array.ForEach(goesHome ? [Bob] : members, LetIn);
        }
        if (goesHome)
        {
            Bob.SendRequest("cancel", "{}");
        }
        Join(Ann);
        if (!answersAtResults)
        {
            LetIn(Ann);
        }
        Assert.Equal(room.Vid, GetRoom(Cid.Receive("enter")));
        Join(Bob);
        // A second ticket would invalidate the first.
        Assert.DoesNotContain(Cid.TakePushedMessages(), static message => message.Method == "enter");

        void Join(GatewayClient member) => member.SendRequest("join", $$"""{"vid":"{{room.Vid}}"}""");

        void LetIn(GatewayClient member) => member.SendRequest("answer", $$"""{"uuid":{{Cid.Uuid}},"yes":true}""");
    }

    /// <summary>Of five friends, Bob is the last to answer.</summary>
    [Fact]
    public void InviterIsToldThatRoomIsFull()
    {
        var room = Reserve(BattleEntryMode.CreateRoom, people: 2, change: reservation => reservation with { Seats = [new(Ann.Uuid), .. reservation.Seats] });
        JoinAll(room);
        Ann.SendRequest("invite", $$"""{"uuid":{{Bob.Uuid}},"vid":"{{room.Vid}}"}""");
        Assert.Equal(SeatResult.Granted, Server.Rooms.RequestSeat(room.Vid, 110, out var ticket));
        Connect(110).Enter(ticket!);
        Assert.Contains("full", Bob.SendRequest("answer", $$"""{"uuid":{{Ann.Uuid}},"yes":true,"wish":1}"""));
        Assert.Equal("""{"name":"1","why":"full"}""", Ann.Receive("no"));
    }

    [Fact]
    public void KickedPlayersCantKnock()
    {
        var room = Reserve(BattleEntryMode.CreateRoom, 0, change: reservation => reservation with { Seats = [new(Ann.Uuid), new(Bob.Uuid)] });
        var clients = JoinAll(room);
        clients[0].Send(new KickPlayer(Bob.Uuid));
        clients[1].Receive<KickPlayer>();
        Assert.Contains("banned", Bob.SendRequest("knock", $$"""{"uuid":{{Ann.Uuid}}}"""));
        Assert.Contains("banned", Ann.SendRequest("invite", $$"""{"uuid":{{Bob.Uuid}},"vid":"{{room.Vid}}"}"""));
    }

    /// <summary>The players can look for the next match at once, although they still have seats in the room of the race.</summary>
    [Fact]
    public void RaceEndsOnHostResult()
    {
        var clients = StartMatch(Reserve(BattleEntryMode.T1Parkour, 0, change: reservation => reservation with { Seats = [new(Ann.Uuid), new(Bob.Uuid)] }));
        clients[0].Send(new RaceEnded());
        clients[1].Receive<RaceEnded>();
        Assert.Equal("{}", Bob.SendRequest("match", """{"mode":2}"""));
        // The room closes however often the host reports the result.
        for (var i = 0; i < 2; i++)
        {
            clients[0].Send(new RaceEnded());
            AdvanceTime(15.5);
        }
        Assert.True(clients[0].WaitForClose());
    }

    private static string GetRoom(string entry) => Regex.Match(entry, "\"vid\":\"(\\d+)").Groups[1].Value;

    private static string GetRequestNumber(string entry) => Regex.Match(entry, "\"wish\":(\\d+)").Groups[1].Value;

    private GatewayClient GetClient(int number)
    {
        while (_clients.Count <= number)
        {
            var client = new GatewayClient(new IPEndPoint(IPAddress.Loopback, Server.Options.GatewayPort));
            client.Login($"{_clients.Count}");
            client.SendRequest("player", "save", new Protocol { Type = 1, Json = $$"""{"name":"{{_clients.Count}}"}""" });
            _clients.Add(client);
        }
        return _clients[number];
    }
}
