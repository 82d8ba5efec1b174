/*
 * Plays through what happens to the wishes of several guests for a match, a room or a friend when
 * they overlap, repeat or are dropped. Guests talk to the gateway: Ask sends a request and returns
 * its reply, while Hear and TakeNews read what the server sends unasked. Tests that need a fight
 * also reserve a room and act through its battle connections, whose order is that of the seats.
 * The number in "wish" comes back in replies and news, which shows whose request they belong to.
 * Time passes only as the tests move the clock, but closed connections are noticed in real time,
 * hence the SpinWait calls.
 */
using System.Net;
using System.Text.Json;
using System.Text.RegularExpressions;
using Wire.Battle;

namespace Server.Tests;

/// <summary>Friends who change their minds, and those who want the same at the same moment.</summary>
public sealed class WishTests : RoomTest
{
    /// <summary>
    /// A guest's index here is also their name on the server, so Bob appears as "1" in the news.
    /// </summary>
    private readonly List<GatewayGuest> _guests = [];

    /// <summary>
    /// The first use logs the guest in, together with those of lower numbers who aren't there yet.
    /// </summary>
    private GatewayGuest Ann => Guest(0);

    private GatewayGuest Bob => Guest(1);

    private GatewayGuest Cid => Guest(2);

    public override void Dispose()
    {
        // The guests hang up before the base class cleans up.
        _guests.ForEach(static guest => guest.Dispose());
        base.Dispose();
    }

    /// <summary>
    /// Both want different things (Bob asks for mode 1), but as each calls the other, they get one
    /// room, and each hears their own wish number, 3 or 8.
    /// </summary>
    [Theory]
    [InlineData("match", "\"mode\":6")]
    [InlineData("create", "\"name\":\"x\"")]
    public void TwoWhoCallEachOtherMeet(string method, string what)
    {
        // Of the three opening braces the first is part of the JSON, and the other two begin the
        // inserted value.
        var first = Ann.Ask(method, $$"""{{{what}},"with":"a","call":{{Bob.Uuid}},"wish":3}""")!;
        var second = Bob.Ask(method, $$"""{"mode":1,"with":"b","call":{{Ann.Uuid}},"wish":8}""")!;
        // The reply to "create" already names the room. For "match" it comes later, as "enter".
        if (method == "match")
        {
            (first, second) = (Ann.Hear("enter"), Bob.Hear("enter"));
        }
        Assert.Equal((RoomIn(first), "3", "8"), (RoomIn(second), WishIn(first), WishIn(second)));
    }

    /// <summary>The match has begun between the two.</summary>
    [Fact]
    public void WhoeverPressesTwiceKeepsTheirPlace()
    {
        Bob.Ask("match", """{"mode":6,"wish":1}""");
        Ann.Ask("match", """{"mode":6,"wish":1}""");
        // The second press is answered at once with the room that the first one led to, instead of
        // starting a new search.
        Assert.Equal(RoomIn(Bob.Hear("enter")), RoomIn(Ann.Ask("match", """{"mode":6,"wish":2}""")!));
    }

    /// <summary>
    /// A repeated request replaces the wish number but nothing else: the room, the call and the
    /// knock stay as they are.
    /// </summary>
    [Fact]
    public void WhoeverAsksTwiceHasAskedOnce()
    {
        var room = RoomIn(Ann.Ask("create", $$"""{"call":{{Cid.Uuid}},"wish":1}""")!);
        Assert.Equal(room, RoomIn(Ann.Ask("create", $$"""{"call":{{Cid.Uuid}},"wish":2}""")!));
        Assert.Equal(room, RoomIn(Cid.Ask("answer", $$"""{"uuid":{{Ann.Uuid}},"yes":true,"wish":1}""")!));

        Bob.Ask("knock", $$"""{"uuid":{{Ann.Uuid}},"wish":1}""");
        Assert.Equal("""{"wish":2}""", Bob.Ask("knock", $$"""{"uuid":{{Ann.Uuid}},"wish":2}"""));
        // The reply to this request comes after the news that was sent before it, so TakeNews
        // finds all of that.
        Ann.Ask("list", "{}");
        // One knock in total: the second neither rings again nor withdraws the first.
        Assert.Equal(1, Ann.TakeNews().Count(static news => news.Method is "knock" or "gone"));
        // Pressing "let in" twice has the same effect as once.
        Ann.Ask("answer", $$"""{"uuid":{{Bob.Uuid}},"yes":true}""");
        Assert.Equal("{}", Ann.Ask("answer", $$"""{"uuid":{{Bob.Uuid}},"yes":true}"""));
        var entry = Bob.Hear("enter");
        // Bob's entry carries 2, the number of his latest knock.
        Assert.Equal((room, "2"), (RoomIn(entry), WishIn(entry)));
    }

    /// <summary>
    /// Ann and Bob are paired first, as they ask first, and Cid stays waiting. When Ann wants to
    /// play again, the server waits a while for Bob, and turns to others once he has gone home.
    /// </summary>
    [Fact]
    public void WhoeverPlaysAgainHearsThatTheOtherOneGoesHomeBeforeAMatchBegins()
    {
        foreach (var guest in new[] { Ann, Bob, Cid })
        {
            guest.Ask("match", """{"mode":6,"wish":1}""");
        }
        // They have played the match.
        Pass(61);
        Ann.Ask("match", """{"mode":6,"wish":2}""");
        Pass(8);
        Bob.Ask("cancel", "{}");
        Clock.Ring();
        Ann.Ask("list", "{}");
        // Only the last four count. Ann enters the first match, waits again, hears that Bob isn't
        // coming, and waits on.
        Assert.Equal(["enter", "waits", "no", "waits"], Ann.TakeNews().Select(static news => news.Method).TakeLast(4));
        Pass(6);
        Clock.Ring();
        Assert.Equal("2", WishIn(Ann.Hear("enter")));
    }

    /// <summary>
    /// Without a wish number the request is refused while the match runs. With one it is accepted,
    /// and the number is returned.
    /// </summary>
    [Fact]
    public void NobodyIsTakenOutOfAMatchByAProgramThatCantTellOneWishFromAnother()
    {
        Begin(Reserve(BattleEntryMode.T1MeleePK, 0, change: reservation => reservation with { Seats = [new(Ann.Uuid), new(Bob.Uuid)] }));
        Assert.Contains("playing", Ann.Ask("match", """{"mode":6}"""));
        Assert.Contains("playing", Ann.Ask("invite", $$"""{"uuid":{{Cid.Uuid}},"mode":6}"""));
        Assert.Equal("""{"wish":1}""", Ann.Ask("match", """{"mode":6,"wish":1}"""));
    }

    /// <summary>
    /// The second call adds Cid without taking back the call to Bob. Only the last "no" carries a
    /// wish number, because only then is nobody left who might come.
    /// </summary>
    [Fact]
    public void WhoeverHasCalledHearsThatNobodyComes()
    {
        Ann.Ask("match", $$"""{"mode":4,"with":"a","call":{{Bob.Uuid}},"wish":1}""");
        Ann.Ask("match", $$"""{"mode":4,"with":"a","call":{{Cid.Uuid}},"wish":2}""");
        // An answer without "yes" is a refusal.
        Bob.Ask("answer", $$"""{"uuid":{{Ann.Uuid}}}""");
        // The other friend may still come.
        Assert.Equal("""{"name":"1","why":"said"}""", Ann.Hear("no"));
        // That is an answer, too.
        Cid.Ask("create", "{}");
        // Cid hasn't refused in words but has asked for a room of his own, so there is no "why".
        Assert.Equal("""{"name":"2","wish":2}""", Ann.Hear("no"));
    }

    /// <summary>
    /// The list of missing names grows with each call and shrinks with each answer: "1", then "1"
    /// and "2", then "2", then none. After Bob has agreed he gets the same list as Ann, but under
    /// his own wish number 7.
    /// </summary>
    [Fact]
    public void ThoseWhoWaitHearWhoIsStillMissing()
    {
        Ann.Ask("match", $$"""{"mode":1,"call":{{Bob.Uuid}},"wish":1}""");
        Ann.Ask("match", $$"""{"mode":1,"call":{{Cid.Uuid}},"wish":2}""");
        Assert.Equal(("""{"names":["1"],"wish":1}""", """{"names":["1","2"],"wish":2}"""), (Ann.Hear("waits"), Ann.Hear("waits")));
        Bob.Ask("answer", $$"""{"uuid":{{Ann.Uuid}},"yes":true,"wish":7}""");
        Clock.Ring();
        Assert.Equal("""{"name":"1"}""", Ann.Hear("yes"));
        Assert.Equal(("""{"names":["2"],"wish":2}""", """{"names":["2"],"wish":7}"""), (Ann.Hear("waits"), Bob.Hear("waits")));
        // Others who look for the same kind of match may join, too.
        Cid.Ask("answer", $$"""{"uuid":{{Ann.Uuid}}}""");
        Clock.Ring();
        Assert.Equal("""{"names":[],"wish":7}""", Bob.Hear("waits"));
    }

    /// <summary>
    /// A duel has two seats, so Bob's yes completes it. The question that Cid still has on the
    /// screen is withdrawn.
    /// </summary>
    [Fact]
    public void TwoWhoAreThereForADuelWaitForNobody()
    {
        Ann.Ask("match", $$"""{"mode":6,"call":{{Bob.Uuid}}}""");
        Ann.Ask("match", $$"""{"mode":6,"call":{{Cid.Uuid}}}""");
        Bob.Ask("answer", $$"""{"uuid":{{Ann.Uuid}},"yes":true}""");
        Assert.Equal(RoomIn(Ann.Hear("enter")), RoomIn(Bob.Hear("enter")));
        Assert.Contains($"{Ann.Uuid}", Cid.Hear("gone"));
    }

    [Fact]
    public void NobodyTakesTheFriendsPlace()
    {
        // Cid sends the same "with" as Ann and asks before Bob answers. Still the seat is kept for
        // Bob, because Ann has called him.
        Ann.Ask("match", $$"""{"mode":6,"with":"{{Ann.Uuid}}","call":{{Bob.Uuid}}}""");
        Cid.Ask("match", $$"""{"mode":6,"with":"{{Ann.Uuid}}"}""");
        // A duel has no third seat.
        Bob.Ask("answer", $$"""{"uuid":{{Ann.Uuid}},"yes":true}""");
        Assert.Equal(RoomIn(Ann.Hear("enter")), RoomIn(Bob.Hear("enter")));
    }

    /// <summary>
    /// Each of these requests leaves out the call, which ends it. The question disappears from
    /// Bob's screen, and a yes that comes too late is answered with "left".
    /// </summary>
    [Theory]
    [InlineData("cancel", "{}")]
    [InlineData("create", "{}")]
    [InlineData("match", """{"mode":1}""")]
    public void ACallEndsWhenItsCallerWantsSomethingElse(string method, string what)
    {
        Ann.Ask("create", $$"""{"call":{{Bob.Uuid}}}""");
        Assert.Contains("vid", Bob.Hear("invite"));
        Ann.Ask(method, what);
        Assert.Contains($"{Ann.Uuid}", Bob.Hear("gone"));
        Assert.Contains("left", Bob.Ask("answer", $$"""{"uuid":{{Ann.Uuid}},"yes":true}"""));
    }

    /// <summary>
    /// Each new wish gives up the seat of the one before. Otherwise Ann would keep a place in a
    /// room while she looks for a match elsewhere.
    /// </summary>
    [Fact]
    public void ASeatIsGivenBackWithTheWishThatItCameFor()
    {
        Ann.Ask("create", "{}");
        Ann.Ask("match", """{"mode":1}""");
        Assert.Null(Server.Rooms.FindRoom(Ann.Uuid));
        var room = RoomIn(Ann.Ask("create", "{}")!);
        Assert.Equal(room, Server.Rooms.FindRoom(Ann.Uuid)?.Vid);
        Ann.Ask("cancel", "{}");
        Assert.Null(Server.Rooms.FindRoom(Ann.Uuid));
    }

    /// <summary>
    /// A match is listed as missed only when its player's connection is known to be lost. The
    /// server finds that out by itself after a silence, or sooner if the game names the match in
    /// "fallen_from".
    /// </summary>
    [Fact]
    public void WhoeverIsHomeSoonerThanTheirLineIsDeadFindsTheirMatch()
    {
        var players = Begin(Reserve(BattleEntryMode.T2V2, 0, change: reservation => reservation with { Seats = [new(Ann.Uuid), new(Bob.Uuid)] }));
        Assert.DoesNotContain("\"missed\":true", Ann.Ask("list", "{}"));
        // The connection stays open but goes silent, so only the passing time can reveal the loss.
        players[0].IsHung = true;
        Pass(8);
        Assert.Contains("\"missed\":true", Ann.Ask("list", "{}"));
        // The later of the two matches counts: its players were with her last.
        var later = Reserve(BattleEntryMode.T2V2, 0, change: reservation => reservation with { Seats = [new(Ann.Uuid), new(Cid.Uuid)] });
        Begin(later);
        // The game reports the lost connection before the server would notice it. The match may still bring more rewards than now.
        Assert.Contains("\"room\"", Cid.Ask("result", $$"""{"report":{},"rid":"{{later.Rid}}","fallen_from":"{{later.Rid}}"}"""));
        var list = Ann.Ask("list", $$"""{"fallen_from":"{{later.Rid}}"}""")!;
        // Both matches are listed as missed. RoomIn reads the first room in the reply, which has
        // to be the later match.
        Assert.Equal((later.Vid, 2), (RoomIn(list), Regex.Count(list, "\"missed\":true")));
    }

    /// <summary>Nobody else is there who could keep it for her.</summary>
    [Fact]
    public void WhoeverFallsOutOfTheirOwnRoomFindsItOpen()
    {
        var room = Reserve(BattleEntryMode.CreateRoom, 0, change: reservation => reservation with { Seats = [new(Ann.Uuid)] });
        var players = EnterAll(room);
        players[0].Say(new StartLoading());
        Pass(7.1);
        players[0].Say(new LoadLevelRequest(SpecialLevelIds.Next, 0, 0));
        Load(players);
        // The game reports it as soon as she is in the town.
        Ann.Ask("cancel", $$"""{"fallen_from":"{{room.Rid}}"}""");
        Assert.Contains("\"missed\":true", Ann.Ask("list", $$"""{"fallen_from":"{{room.Rid}}"}"""));
    }

    /// <summary>The others wait for her there. Bob, who leaves on purpose, isn't asked to come back.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void WhoeverFallsOutOfALobbyFindsItOpen(bool isStarted)
    {
        // The seats determine the order of the connections: players[0] is Cid, players[1] is Bob
        // and players[2] is Ann.
        var room = Reserve(BattleEntryMode.CreateRoom, 0, change: reservation => reservation with { Seats = [new(Cid.Uuid), new(Bob.Uuid), new(Ann.Uuid)] });
        var players = EnterAll(room);
        if (isStarted)
        {
            players[0].Say(new StartLoading());
            Pass(1);
        }
        Ann.Ask("cancel", $$"""{"fallen_from":"{{room.Rid}}"}""");
        Assert.Contains("\"missed\":true", Ann.Ask("list", $$"""{"fallen_from":"{{room.Rid}}"}"""));
        // Without "fallen_from" this is a farewell. The server notices the closed connection on
        // its own time, so the test waits until Bob has no room before it asks.
        Bob.Ask("cancel", "{}");
        players[1].Dispose();
        Assert.True(SpinWait.SpinUntil(() => Server.Rooms.FindRoom(Bob.Uuid) is null, TimeSpan.FromSeconds(60)));
        Assert.DoesNotContain("\"missed\":true", Bob.Ask("list", "{}"));

        // Cid starts the match before her game has restarted.
        players[0].Say(new StartLoading());
        Pass(7.1);
        players[0].Say(new LoadLevelRequest(SpecialLevelIds.Next, 0, 0));
        Load(players[0]);
        // The offer has to outlast the change from lobby to match.
        Assert.Contains("\"missed\":true", Ann.Ask("list", "{}"));
    }

    /// <summary>Bob, the last one there, has left on purpose: nobody would come any more.</summary>
    [Fact]
    public void NobodyIsAskedBackIntoAMatchThatAllHaveLeft()
    {
        var room = Reserve(BattleEntryMode.T2V2, 0, change: reservation => reservation with { Seats = [new(Ann.Uuid), new(Bob.Uuid)] });
        var players = Begin(room);
        // As long as Bob is there, the match is worth coming back to, so this has to hold before
        // he leaves.
        Assert.Contains("\"missed\":true", Ann.Ask("list", $$"""{"fallen_from":"{{room.Rid}}"}"""));
        Bob.Ask("cancel", "{}");
        players[1].Dispose();
        Assert.True(SpinWait.SpinUntil(() => Server.Rooms.FindRoom(Bob.Uuid) is null, TimeSpan.FromSeconds(60)));
        Assert.DoesNotContain("\"missed\":true", Ann.Ask("list", "{}"));
    }

    /// <summary>Bob is still on the way when Ann leaves, so he is sent home.</summary>
    [Fact]
    public void NobodyIsToBlameForWhoeverHasCalledThemAndLeft()
    {
        // Three rounds, so that missed matches would add up if they were counted against Bob. In
        // each he agrees but never connects, while Ann enters and leaves at once.
        for (var i = 1; i <= 3; i++)
        {
            Ann.Ask("match", $$"""{"mode":6,"call":{{Bob.Uuid}},"wish":{{i}}}""");
            Bob.Ask("answer", $$"""{"uuid":{{Ann.Uuid}},"yes":true,"wish":{{i}}}""");
            using var entry = JsonDocument.Parse(Ann.Hear("enter"));
            var player = Connect(Ann.Uuid);
            // This match came from the gateway and not from Reserve, so the ticket is put together
            // from the "rid" and "token" that Ann has heard.
            player.Enter(new(entry.RootElement.GetProperty("rid").GetString()!, "", BattleEntryMode.T1MeleePK,
                [new(1, Ann.Uuid, entry.RootElement.GetProperty("token").GetInt32(), false)]));
            Ann.Ask("cancel", "{}");
            player.Dispose();
            Assert.True(SpinWait.SpinUntil(() => Server.Rooms.FindRoom(Ann.Uuid) is null, TimeSpan.FromSeconds(60)));
            Clock.Ring();
            // The first message only removes the question from his screen.
            Assert.Equal(("", $"{i}"), (WishIn(Bob.Hear("gone")), WishIn(Bob.Hear("gone"))));
            Pass(12);
            // Nothing may be left over, or the next round would start with an old room.
            Assert.Empty(Server.Rooms.All);
        }
        // The quota is kept per address and player. Bob still has some of it left.
        Assert.True(Server.Rooms.Quotas.MissedMatches.IsAvailable(new(IPAddress.Loopback, Bob.Uuid)));
    }

    /// <summary>
    /// Both rooms are reserved for the same two players. When Ann enters the second over a new
    /// connection, Bob hears in the first that she has left, and her old connection ends.
    /// </summary>
    [Fact]
    public void WhoeverSitsDownElsewhereLeavesAMatchThatStillRuns()
    {
        ReservedRoom NewRoom() => Reserve(BattleEntryMode.T1Melee, 0, change: reservation => reservation with { Seats = [new(Ann.Uuid), new(Bob.Uuid)] });
        var players = Begin(NewRoom());
        Connect(Ann.Uuid).Enter(NewRoom());
        players[1].Hear<PlayerLeft>();
        Assert.True(players[0].WaitForEnd());
    }

    /// <summary>
    /// A knock is shown to all members, whichever of them it was meant for. One yes is enough to
    /// open, but it takes a no from both to turn somebody away.
    /// </summary>
    [Fact]
    public void EverybodyInARoomHearsWhoKnocksAndOpensToNobodyElse()
    {
        var room = Reserve(BattleEntryMode.CreateRoom, 0, change: reservation => reservation with { Seats = [new(Ann.Uuid), new(Bob.Uuid)] });
        EnterAll(room);
        var dora = Guest(3);
        Assert.Equal("""{"wish":5}""", Cid.Ask("knock", $$"""{"uuid":{{Bob.Uuid}},"wish":5}"""));
        Assert.Equal("""{"wish":6}""", dora.Ask("knock", $$"""{"uuid":{{Ann.Uuid}},"wish":6}"""));
        foreach (var member in new[] { Ann, Bob })
        {
            Assert.Contains($"{Cid.Uuid}", member.Hear("knock"));
            Assert.Contains($"{dora.Uuid}", member.Hear("knock"));
        }
        Bob.Ask("answer", $$"""{"uuid":{{dora.Uuid}},"yes":true}""");
        var entry = dora.Hear("enter");
        Assert.Equal((room.Vid, "6"), (RoomIn(entry), WishIn(entry)));
        // Ann needn't answer any more, so the question is taken from her screen.
        Assert.Equal($$"""{"uuid":{{dora.Uuid}}}""", Ann.Hear("gone"));
        // One refusal doesn't count for the others.
        Bob.Ask("answer", $$"""{"uuid":{{Cid.Uuid}}}""");
        Ann.Ask("answer", $$"""{"uuid":{{Cid.Uuid}}}""");
        // Cid knocked at Bob, but the news names Ann, "0", whose refusal was the last one.
        Assert.Equal("""{"name":"0","wish":5,"why":"said"}""", Cid.Hear("no"));
    }

    /// <summary>
    /// No guest or room has the number 1 here, so the second wish fails. It has replaced the first
    /// all the same.
    /// </summary>
    [Theory]
    [InlineData("join", """{"vid":"1","wish":2}""")]
    [InlineData("match", """{"mode":6,"call":1,"wish":2}""")]
    [InlineData("knock", """{"uuid":1,"wish":2}""")]
    [InlineData("answer", """{"uuid":1,"yes":true,"wish":2}""")]
    public void AWishThatCantBeMetEndsTheOneBefore(string method, string what)
    {
        Ann.Ask("match", """{"mode":6,"wish":1}""");
        Assert.Matches("gone|left", Ann.Ask(method, what));
        // If Ann were still looking, Bob would be paired with her, as she asked first, and Cid
        // would be left over.
        Bob.Ask("match", """{"mode":6}""");
        Cid.Ask("match", """{"mode":6}""");
        Assert.Equal(RoomIn(Bob.Hear("enter")), RoomIn(Cid.Hear("enter")));
    }

    /// <summary>Her fighter still sits in a room.</summary>
    [Fact]
    public void NobodyMeetsWhoeverIsGone()
    {
        EnterAll(Reserve(BattleEntryMode.CreateRoom, 0, change: reservation => reservation with { Seats = [new(Ann.Uuid)] }));
        Ann.Ask("match", """{"mode":6,"wish":1}""");
        // Cid has to be logged in before Ann goes: the wait below compares the server's count with
        // the three guests in the list.
        Cid.Ask("cancel", "{}");
        Ann.Dispose();
        Assert.True(SpinWait.SpinUntil(() => Server.Rooms.Quotas.Players.Count < _guests.Count, TimeSpan.FromSeconds(60)));
        Bob.Ask("match", """{"mode":6,"alone":true,"wish":1}""");
        Clock.Advance(TimeSpan.FromSeconds(6));
        Clock.Ring();
        // Bob gets the offer to play alone, and not a match with Ann, whose wish ended with her
        // connection.
        Assert.Equal("1", WishIn(Bob.Hear("alone")));
    }

    /// <summary>All connections were lost, and he has played on his own machine since.</summary>
    [Fact]
    public void NobodyWaitsForWhoeverPlaysAlone()
    {
        // The extra person is player 101, who returns below. Bob takes the second seat.
        var room = Reserve(BattleEntryMode.T1Melee, people: 1, change: reservation => reservation with { Seats = [.. reservation.Seats, new(Bob.Uuid)] });
        Array.ForEach(Begin(room), static player => player.Dispose());
        // Both must be known as lost but able to return before Bob makes his new wish.
        Assert.True(SpinWait.SpinUntil(() => Server.Rooms.All.Single().RejoinablePlayers.Count == 2, TimeSpan.FromSeconds(60)));
        Bob.Ask("match", """{"mode":6,"alone":true,"wish":1}""");
        Clock.Advance(TimeSpan.FromSeconds(6));
        Clock.Ring();
        Bob.Hear("alone");
        Assert.Equal(SeatResult.Granted, Server.Rooms.TakeSeat(room.Vid, 101, out var ticket));
        var back = Connect(101);
        back.Enter(ticket!);
        back.Say(new LoadLevelRequest(SpecialLevelIds.Next, 0, 0));
        // The level loads for 101 alone. If Bob were still expected, the request would have to
        // wait for him.
        Assert.True(back.HasHeard<LoadLevel>());
    }

    /// <summary>She plays on her own machine.</summary>
    [Fact]
    public void NobodyIsCalledToWhereNobodyCanCome()
    {
        // Ann calls herself, so that one guest can show both sides: the call can't be accepted,
        // and her wish doesn't come between Bob and Cid below.
        Ann.Ask("match", $$"""{"mode":6,"alone":true,"call":{{Ann.Uuid}}}""");
        Assert.Contains("left", Ann.Ask("answer", $$"""{"uuid":{{Ann.Uuid}},"yes":true}"""));
        Bob.Ask("match", """{"mode":6}""");
        Cid.Ask("match", """{"mode":6}""");
        Assert.Equal(RoomIn(Bob.Hear("enter")), RoomIn(Cid.Hear("enter")));
    }

    /// <summary>
    /// Ann already has a room, so Bob's "create" makes no second one but turns into a knock. That
    /// is why the reply holds only his wish number.
    /// </summary>
    [Fact]
    public void WhoeverCallsAFriendWhoHasARoomKnocksThere()
    {
        var room = Reserve(BattleEntryMode.CreateRoom, 0, change: reservation => reservation with { Seats = [new(Ann.Uuid)] });
        EnterAll(room);
        Assert.Equal("""{"wish":1}""", Bob.Ask("create", $$"""{"call":{{Ann.Uuid}},"wish":1}"""));
        Assert.Contains($"{Bob.Uuid}", Ann.Hear("knock"));
        // She hasn't seen it yet.
        Ann.Ask("invite", $$"""{"uuid":{{Bob.Uuid}},"vid":"{{room.Vid}}"}""");
        // Her invitation meets his knock, and as both want the same, he enters without another
        // question.
        Assert.Equal(room.Vid, RoomIn(Bob.Hear("enter")));
    }

    /// <summary>Players who are fighting have no time for the question.</summary>
    /// <param name="looksAtResults">Between two matches there is no room to join.</param>
    /// <param name="goesHome">The player who has agreed doesn't play again.</param>
    [Theory]
    [InlineData(true, false)]
    [InlineData(true, true)]
    [InlineData(false, false)]
    public void TheDoorOfThoseWhoPlayAgainIsStillTheSame(bool looksAtResults, bool goesHome)
    {
        // Cid knocks during the fight and has to get exactly one seat in the same room, whether
        // the members agree while they look at the results or after Ann has sat down again.
        var next = new LoadLevelRequest(SpecialLevelIds.Next, 0, 0);
        GatewayGuest[] members = [Ann, Bob];
        var room = Reserve(
            BattleEntryMode.CreateRoom, 0, change: reservation =>
                reservation with { Seats = [.. members.Select(static member => new PlannedSeat(member.Uuid))] });
        var players = EnterAll(room);
        Array.ForEach(members, Join);
        players[0].Say(new NormalRules(OfficialMaps: true, PlayerMaps: false, MyMaps: false, OthersMaps: false, ResultType: 2, ResultValue: 1));
        players[0].Say(new StartLoading());
        players[0].Say(next);
        // Sync lets the server handle the request before the clock moves on.
        players[0].Sync();
        Pass(7.1);
        Load(players);
        Cid.Ask("knock", $$"""{"uuid":{{Ann.Uuid}},"wish":4}""");
        Pass(4);
        players[0].Say(next);
        players[0].Sync();
        Pass(0.6);
        // Under these rules the second request for a level ends the round.
        players[0].Hear<RoundOver>();
        if (looksAtResults)
        {
            // If Bob goes home, he alone has agreed. His yes still has to count for the room that
            // Ann returns to.
            Array.ForEach(goesHome ? [Bob] : members, LetIn);
        }
        if (goesHome)
        {
            Bob.Ask("cancel", "{}");
        }
        // Only when a member sits down again is there a room for Cid to enter.
        Join(Ann);
        if (!looksAtResults)
        {
            LetIn(Ann);
        }
        Assert.Equal(room.Vid, RoomIn(Cid.Hear("enter")));
        Join(Bob);
        // A second seat would be invalid, and would invalidate the first.
        Assert.DoesNotContain(Cid.TakeNews(), static news => news.Method == "enter");

        void Join(GatewayGuest member) => member.Ask("join", $$"""{"vid":"{{room.Vid}}"}""");

        void LetIn(GatewayGuest member) => member.Ask("answer", $$"""{"uuid":{{Cid.Uuid}},"yes":true}""");
    }

    /// <summary>
    /// The ban works in both directions: Bob can't knock, and Ann can't invite him. Hearing
    /// KickPlayer first makes sure that the server has handled it.
    /// </summary>
    [Fact]
    public void NobodyIsAskedAboutThoseWhoWereSentAway()
    {
        var room = Reserve(BattleEntryMode.CreateRoom, 0, change: reservation => reservation with { Seats = [new(Ann.Uuid), new(Bob.Uuid)] });
        var players = EnterAll(room);
        players[0].Say(new KickPlayer(Bob.Uuid));
        players[1].Hear<KickPlayer>();
        Assert.Contains("banned", Bob.Ask("knock", $$"""{"uuid":{{Ann.Uuid}}}"""));
        Assert.Contains("banned", Ann.Ask("invite", $$"""{"uuid":{{Bob.Uuid}},"vid":"{{room.Vid}}"}"""));
    }

    /// <summary>Its players still look at the results, on their seats.</summary>
    [Fact]
    public void ARaceIsOverWhenItsHostSaysSo()
    {
        var players = Begin(Reserve(BattleEntryMode.T1Parkour, 0, change: reservation => reservation with { Seats = [new(Ann.Uuid), new(Bob.Uuid)] }));
        players[0].Say(new RaceResult());
        players[1].Hear<RaceResult>();
        // This request has no wish number, which would be refused with "playing" during a match.
        // After the result it is accepted.
        Assert.Equal("{}", Bob.Ask("match", """{"mode":2}"""));
        // The room closes however often it is said.
        for (var i = 0; i < 2; i++)
        {
            players[0].Say(new RaceResult());
            Pass(15.5);
        }
        Assert.True(players[0].WaitForEnd());
    }

    /// <summary>
    /// Returns the digits of the first room in the text, such as 12 for "vid":"12", or an empty
    /// string if there is none.
    /// </summary>
    private static string RoomIn(string entry) => Regex.Match(entry, "\"vid\":\"(\\d+)").Groups[1].Value;

    /// <summary>
    /// The wish is a bare number, without quotes. The result is empty if the message has none,
    /// which some tests expect.
    /// </summary>
    private static string WishIn(string entry) => Regex.Match(entry, "\"wish\":(\\d+)").Groups[1].Value;

    private GatewayGuest Guest(int number)
    {
        // Guests are added in order, so that index and name agree: asking for 2 first creates 0, 1
        // and 2.
        while (_guests.Count <= number)
        {
            var guest = new GatewayGuest(new IPEndPoint(IPAddress.Loopback, Server.Options.GatewayPort));
            guest.Login($"{_guests.Count}");
            // The saved name is the one that other guests read in "name" and "names".
            guest.Ask("player", "save", new Protocol { Type = 1, Json = $$"""{"name":"{{_guests.Count}}"}""" });
            _guests.Add(guest);
        }
        return _guests[number];
    }
}
