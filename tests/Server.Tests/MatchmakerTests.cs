/*
 * Checks which players the matchmaker puts together and how long it lets them wait, using a clock
 * that the tests move by hand. Each test feeds destinations into _requests through Add, and
 * AdvanceTime then moves the clock, collects the matches that are due and starts them. The results
 * pile up in _matches as text such as "1 4 3 in 30", so one comparison covers players, their
 * order, the level and the order of the matches. The callbacks given to the matchmaker read the
 * test's fields, which lets a test change who is online or unreliable at any point.
 */
namespace Server.Tests;

public sealed class MatchmakerTests
{
    private readonly ManualClock _clock = new();
    private readonly List<string> _matches = [];
    private readonly HashSet<long> _offline = [];
    private readonly HashSet<long> _unreliable = [];
    private readonly MatchRequests _requests;
    private readonly Matchmaker _matchmaker;
    /// <summary>
    /// No test adds more than six players, so with 9 online the rule that a match starts once
    /// everybody is searching doesn't apply unless a test lowers this number.
    /// </summary>
    private int _onlinePlayers = 9;

    public MatchmakerTests()
    {
        _requests = new(_clock, static _ => true, new BattleRooms(new ServerOptions { Clock = _clock }));
        // The lambdas read the fields on every call, so changes made after construction still
        // count. Both sets hold the exceptions: a player is online and reliable unless listed.
        _matchmaker = new(_clock, _requests, () => _onlinePlayers, uuid => !_offline.Contains(uuid), uuid => !_unreliable.Contains(uuid));
    }

    [Fact]
    public void FriendsAreInSameTeam()
    {
        Add(1);
        Add(2, "ours");
        Add(3);
        Add(4, "ours");
        // Four players fill a 2 vs. 2 match, so it is due without any time passing. The friends 2
        // and 4 come first, side by side, although 1 joined before them.
        Assert.Equal(["2 4 1 3"], _matches);
    }

    [Fact]
    public void OnlyInviterWaitsForInvitedFriend()
    {
        Add(1, "ours");
        Add(2);
        AdvanceTime(6);
        // After 6 seconds player 2 starts alone, while player 1, who gave a party code, is still
        // held back for a partner.
        Assert.Equal(["2"], _matches);
        AdvanceTime(10);
        Add(3, "ours");
        AdvanceTime(4);
        // Player 3 came at second 16. The match isn't due 4 seconds later, but it is after 6.
        Assert.Single(_matches);
        AdvanceTime(2);
        Assert.Equal(["2", "1 3"], _matches);

        // Nobody else uses this code, so the wait ends without a partner and player 4 starts alone
        // within 21 seconds.
        Add(4, "theirs");
        AdvanceTime(21);
        Assert.Equal(["2", "1 3", "4"], _matches);
    }

    [Fact]
    public void InviterAndInvitedWaitWhileInvitationIsOpen()
    {
        // Player 3 invites player 1, who is searching without a party code.
        var invitation = new Invitation(3, 1, new(null, With: "ours"));
        Add(1);
        Add(2);
        Add(3, "ours");
        _requests.AddInvitation(invitation);
        AdvanceTime(29);
        Assert.Equal(["2"], _matches);
        invitation.Reply = Invitation.Declined;
        // Both have already waited 29 seconds, so the reply alone makes their match due.
        AdvanceTime(0);
        Assert.Equal(["2", "1 3"], _matches);
    }

    [Fact]
    public void RepeatedInvitationsDontDelaySearchForever()
    {
        Add(1);
        for (var inviter = 10; inviter < 40; inviter++)
        {
            // Clearing first leaves one open invitation at a time, each from a different inviter.
            // Player 1 must therefore be released by the total wait: still unmatched after 29
            // seconds, matched after 30.
            _requests.Invitations.Clear();
            _requests.AddInvitation(new(inviter, 1, new(null, With: "theirs")));
            Assert.Empty(_matches);
            AdvanceTime(1);
        }
        Assert.Equal(["1"], _matches);
    }

    [Fact]
    public void FriendsStopWaitingForUnansweredInvitation()
    {
        _requests.AddInvitation(new(1, 3, new(null, With: "ours")));
        Add(1, "ours");
        AdvanceTime(60);
        Add(2, "ours");
        // Player 1 has waited 79 seconds by now, but player 2 only 19. The match comes when player
        // 2 reaches 20, although player 3 never answered.
        AdvanceTime(19);
        Assert.Empty(_matches);
        AdvanceTime(1);
        Assert.Equal(["1 2"], _matches);
    }

    [Fact]
    public void PlayersWithoutLevelChoiceJoinOthers()
    {
        Add(1, "ours", 30);
        Add(2, "theirs", 2);
        Add(3);
        Add(4, "ours", 30);
        Add(5, "theirs", 2);
        AdvanceTime(5);
        // Player 3 chose no level and fills up the group for level 30. Neither level has four
        // players, so both matches need the 5 seconds.
        Assert.Equal(["1 4 3 in 30", "2 5 in 2"], _matches);
        // Players who play again stay together.
        Add(1);
        Add(3);
        _requests.SetDestination(4, destination: null);
        AdvanceTime(5);
        // Add passed no level this time, so the 30 comes from the match they played before.
        Assert.Equal("1 3 in 30", _matches[^1]);
    }

    [Fact]
    public void UnreliablePlayersMeetOnlyEachOther()
    {
        _unreliable.UnionWith([1, 3, 5]);
        Add(1);
        Add(2);
        Add(3);
        Add(4);
        // Friends stay together, even if one of them is unreliable.
        Add(5, "ours");
        Add(6, "ours");
        AdvanceTime(6);
        // Player 5 is unreliable and takes the reliable friend 6 along to players 1 and 3. That
        // leaves 2 and 4 for each other.
        Assert.Equal(["5 6 1 3", "2 4"], _matches);
    }

    [Fact]
    public void MatchStartsWhenAllOnlinePlayersAreSearching()
    {
        _onlinePlayers = 2;
        Add(1, "ours");
        AdvanceTime(1);
        Add(2, "ours");
        // The second of two online players completes the search, so no further time has to pass.
        Assert.Equal(["1 2"], _matches);
    }

    [Fact]
    public void RematchWaitsForPlayersViewingResults()
    {
        Add(1, "ours");
        Add(2, "ours");
        Add(3);
        AdvanceTime(5);
        Assert.Equal(["1 2 3"], _matches);

        Add(3);
        AdvanceTime(12);
        Add(2);
        AdvanceTime(12);
        // Player 3 has waited 24 seconds and player 2 has waited 12, yet nothing starts, because
        // player 1 hasn't left the first match.
        Assert.Single(_matches);
        // Player 1 leaves the match and returns to it.
        _requests.SetDestination(1, destination: null);
        // AdvanceTime names matches by their number, so "1" is the first match.
        _requests.SetDestination(1, new(Vid: "1"));
        AdvanceTime(0);
        Assert.Single(_matches);
        Add(1);
        AdvanceTime(5);
        Assert.Equal(["1 2 3", "1 2 3"], _matches);

        _requests.SetDestination(1, destination: null);
        Add(2);
        AdvanceTime(20);
        // With player 3 gone as well, nobody is left to wait for, and player 2 starts at once.
        _requests.SetDestination(3, destination: null);
        AdvanceTime(0);
        Assert.Equal("2", _matches[^1]);
    }

    [Fact]
    public void RematchWaitsForIdleFriends()
    {
        Add(1, "ours");
        Add(2, "ours");
        Add(3, "ours");
        AdvanceTime(5);
        Add(1);
        // Ten minutes don't end the wait for friends, whereas strangers are given up after 30
        // seconds in RematchStopsWaitingForIdleStrangers.
        AdvanceTime(600);
        // They come back one after the other.
        Add(2);
        AdvanceTime(20);
        Assert.Single(_matches);
        Add(3);
        AdvanceTime(5);
        Assert.Equal(["1 2 3", "1 2 3"], _matches);
    }

    [Fact]
    public void PlayersCountAsFriendsIfNobodyElseIsOnline()
    {
        // With two players online, the pair gets the long wait of friends although neither gave a
        // party code.
        _onlinePlayers = 2;
        Add(1);
        Add(2);
        AdvanceTime(5);
        Add(1);
        AdvanceTime(600);
        Add(2);
        AdvanceTime(5);
        Assert.Equal(["1 2", "1 2"], _matches);
    }

    [Fact]
    public void RematchReportsLeaversOnce()
    {
        Add(1, "ours");
        Add(2, "ours");
        AdvanceTime(5);
        _requests.SetDestination(1, destination: null);
        Add(2);
        Assert.Equal([1], Assert.Single(_matchmaker.UpdateAwaitedPlayers()).Gone);
        // The first call has used up the news about player 1, so the second has nothing to report.
        Assert.Empty(_matchmaker.UpdateAwaitedPlayers());
    }

    [Fact]
    public void PlayerWaitingForFriendIsNotMatchedWithStranger()
    {
        Add(1, "ours", 30);
        Add(2, "ours", 30);
        AdvanceTime(5);
        Add(3, "theirs", 30);
        Add(4, "theirs", 30);
        AdvanceTime(5);
        Add(1);
        Add(3);
        AdvanceTime(60);
        // Player 5 starts alone at level 2, which shows that matches for others go on while 1 and
        // 3 wait for their partners.
        Add(5, level: 2);
        AdvanceTime(5);
        Add(2);
        Add(4);
        // The last two calls of Add let no time pass. Once 2 and 4 are back, both pairs fill one
        // match of four.
        Assert.Equal(["1 2 in 30", "3 4 in 30", "5 in 2", "1 2 3 4 in 30"], _matches);
    }

    [Fact]
    public void RematchStopsWaitingForIdleStrangers()
    {
        Add(1, "ours");
        Add(2, "ours");
        Add(3);
        AdvanceTime(5);
        Add(3);
        AdvanceTime(29);
        Assert.Single(_matches);
        AdvanceTime(1);
        Assert.Equal(["1 2 3", "3"], _matches);
    }

    [Fact]
    public void RematchIncludesReturningButNotOfflinePlayers()
    {
        Add(1);
        Add(2);
        Add(3);
        Add(4);
        _offline.Add(1);
        Add(2);
        AdvanceTime(20);
        // Leaving and searching again must not cost player 2 the place in the rematch.
        _requests.SetDestination(2, destination: null);
        Add(3);
        Add(2);
        AdvanceTime(6);
        Assert.Single(_matches);
        Add(4);
        AdvanceTime(5);
        // Offline player 1 isn't awaited, but player 4 is. The order is that of the first match,
        // not that in which the players returned.
        Assert.Equal(["1 2 3 4", "2 3 4"], _matches);
    }

    private void Add(long uuid, string partyCode = "", int level = 0)
    {
        // The null means that the player is searching and not yet in a certain match. Compare Vid:
        // "1" in RematchWaitsForPlayersViewingResults.
        _requests.SetDestination(uuid, new(null, BattleEntryMode.T2V2, partyCode, level));
        AdvanceTime(0);
    }

    private void AdvanceTime(double seconds)
    {
        _clock.Advance(TimeSpan.FromSeconds(seconds));
        // One step in time can make several matches due. Each must be started before the next
        // search, or its players would still be searching.
        while (_matchmaker.FindDueMatch() is { } match)
        {
            _matches.Add(string.Join(' ', match.Players) + (match.Level > 0 ? $" in {match.Level}" : ""));
            // The match is already in _matches, so the numbers start at 1.
            _matchmaker.StartMatch(match, $"{_matches.Count}");
        }
    }
}
