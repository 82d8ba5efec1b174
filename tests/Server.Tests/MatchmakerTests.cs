namespace Server.Tests;

public sealed class MatchmakerTests
{
    private readonly ManualClock _clock = new();
    private readonly List<string> _matches = [];
    private readonly HashSet<long> _reading = [];
    private readonly Matchmaker _matchmaker;
    private int _people = 9;

    public MatchmakerTests() => _matchmaker = new(_clock, () => _people, _reading.Contains, (_, players) => _matches.Add(string.Join(' ', players)));

    [Fact]
    public void FriendsGetIntoOneTeam()
    {
        Add(1);
        Add(2, "ours");
        Add(3);
        Add(4, "ours");
        Assert.Equal(["2 4 1 3"], _matches);
    }

    [Fact]
    public void ACalledFriendIsWaitedForButNobodyElseHasTo()
    {
        Add(1, "ours");
        Add(2);
        Pass(6);
        Assert.Equal(["2"], _matches);
        Pass(10);
        Add(3, "ours");
        Pass(4);
        Assert.Single(_matches);
        Pass(2);
        Assert.Equal(["2", "1 3"], _matches);

        Add(4, "theirs");
        Pass(21);
        Assert.Equal(["2", "1 3", "4"], _matches);
    }

    [Fact]
    public void NoMatchBeginsBehindAFriendsQuestion()
    {
        Add(1);
        Add(2);
        _reading.Add(1);
        Pass(6);
        Assert.Equal(["2"], _matches);
        _reading.Clear();
        Pass(0);
        Assert.Equal(["2", "1"], _matches);
    }

    [Fact]
    public void WhoeverNeverComesOnlyMeetsTheirLike()
    {
        _matchmaker.Add(1, BattleEntryMode.T2V2, "", comes: false);
        Add(2);
        _matchmaker.Add(3, BattleEntryMode.T2V2, "", comes: false);
        Add(4);
        Pass(6);
        Assert.Equal(["1 3", "2 4"], _matches);
    }

    [Fact]
    public void WhenEverybodyIsInNobodyWaits()
    {
        _people = 2;
        Add(1, "ours");
        Add(2, "ours");
        Pass(1);
        Assert.Equal(["1 2"], _matches);
    }

    [Fact]
    public void WhoeverPlaysAgainWaitsForTheOthersUntilTheyAreHome()
    {
        Add(1, "ours");
        Add(2, "ours");
        Add(3);
        Pass(5);
        Assert.Equal(["1 2 3"], _matches);

        Add(3);
        Pass(12);
        Add(2);
        Pass(12);
        Assert.Single(_matches);
        // Somebody had left the match for a while.
        _matchmaker.Remove(1);
        _matchmaker.Rejoin(1, [1, 2, 3, 1001]);
        Pass(0);
        Assert.Single(_matches);
        Add(1);
        Pass(5);
        Assert.Equal(["1 2 3", "1 2 3"], _matches);

        _matchmaker.Remove(1);
        Add(2);
        Pass(20);
        _matchmaker.Remove(3);
        Pass(0);
        Assert.Equal("2", _matches[^1]);
    }

    private void Add(long uuid, string with = "") => _matchmaker.Add(uuid, BattleEntryMode.T2V2, with);

    private void Pass(double seconds)
    {
        _clock.Advance(TimeSpan.FromSeconds(seconds));
        _matchmaker.Check();
    }
}
