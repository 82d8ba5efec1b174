namespace Server;

/// <summary>Those who play a match together, and may want to go on after it.</summary>
/// <param name="Level">The one that some of them have chosen, or 0.</param>
internal sealed record Party(BattleEntryMode Mode, long[] Players, int Level)
{
    /// <summary>Players who are still there after the match are looking at the results.</summary>
    public Destination Seat { get; set; }

    /// <summary>Groups that came together, or stayed together after a match; a single group if nobody else is on the server.</summary>
    public long[][] Friends { get; init; } = [];

    public bool AreFriends(long one, long other) => Friends.Any(some => some.Contains(one) && some.Contains(other));
}

/// <summary>Says who plays together, and when: a match begins when it is full or has waited long enough. Bots take what is free.</summary>
/// <param name="isThere">Whether a player is still online to say that they want to go on.</param>
/// <param name="isReliable">False for players who often fail to show up. They only meet each other, and their friends.</param>
internal sealed class Matchmaker(TimeProvider clock, MatchRequests requests, Func<int> people, Func<long, bool> isThere, Func<long, bool> isReliable)
{
    private static readonly TimeSpan Patience = TimeSpan.FromSeconds(5);
    private static readonly TimeSpan PatienceAlone = TimeSpan.FromSeconds(1);

    /// <summary>How long friends wait for another friend.</summary>
    private static readonly TimeSpan PatienceForFriend = TimeSpan.FromSeconds(20);

    /// <summary>Some look at the results for longer before they press "again", or have a question to read.</summary>
    private static readonly TimeSpan PatienceForReaders = TimeSpan.FromSeconds(30);

    /// <summary>The last match of each player.</summary>
    private readonly Dictionary<long, Party> _parties = [];

    /// <summary>Players who stay together: those of the last match, friends who share a code, or a single player.</summary>
    private sealed record Group(BattleEntryMode Mode, Party? Mates, Wish[] Members)
    {
        public bool IsFull => Members.Length == GameModes.Of(Mode)!.Seats;

        /// <summary>When the group began to wait for others: for players of the last match, when the second of them was back.</summary>
        public long Since => (Mates is not null && Members.Length > 1 ? Members[1] : Members[^1]).Since;
    }

    private IEnumerable<Group> Groups => requests.Searches
        .GroupBy(wish => (wish.Destination!.Value.Mode, Of: MatesOf(wish) ?? (wish.Destination.Value.With is { Length: > 0 } code ? code : (object)wish)))
        .Select(static group => new Group(group.Key.Mode, group.Key.Of as Party, [.. group.Take(GameModes.Of(group.Key.Mode)!.Seats)]));

    /// <summary>A match that is due; null when there is none.</summary>
    public Party? Next() => Groups.Where(group => clock.GetElapsedTime(group.Since) >= PatienceOf(group))
        .GroupBy(group => (group.Mode, group.Members.All(wish => isReliable(wish.Uuid)))).Select(Gather).FirstOrDefault(static party => party is not null);

    /// <summary>Sends the players to their match.</summary>
    public void Begin(Party party, string vid)
    {
        party.Seat = new(vid);
        foreach (var invitation in requests.Invitations.Where(invitation => party.Players.Contains(invitation.From) && party.Players.Contains(invitation.To)))
        {
            invitation.Destination = party.Seat;
        }
        // Players who never come back would stay in memory.
        foreach (var uuid in _parties.Where(last => !last.Value.Players.Any(isThere)).Select(static last => last.Key).ToArray())
        {
            _parties.Remove(uuid);
        }
        foreach (var player in party.Players)
        {
            _parties[player] = party;
            requests.Go(player, party.Seat);
        }
    }

    /// <summary>Players whose list of awaited players has changed, the new list, and those of the last match who won't come any more.</summary>
    public IEnumerable<(Wish Wish, long[] Awaited, long[] Gone)> News()
    {
        foreach (var group in Groups.ToArray())
        {
            long[] awaited = [.. AwaitedBy(group)];
            foreach (var wish in group.Members.Where(wish => wish.Awaited?.SequenceEqual(awaited) != true))
            {
                // Players who come from the results don't know yet who has left before them.
                var expected = wish.Awaited ?? LastOf(wish)?.Players ?? [];
                long[] gone = group.Mates is not { } mates ? []
                    : [.. expected.Where(mate => !IsAwaited(mate, mates) && group.Members.All(member => member.Uuid != mate))];
                // When somebody has left, the wait for others starts again.
                (wish.Awaited, wish.Since) = (awaited, gone.Length > 0 ? clock.GetTimestamp() : wish.Since);
                yield return (wish, awaited, gone);
            }
        }
    }

    /// <summary>Fills one match. The group that came first always gets in; later ones are added if they fit.</summary>
    private Party? Gather(IGrouping<(BattleEntryMode Mode, bool), Group> groups)
    {
        var (mode, seats) = (groups.Key.Mode, GameModes.Of(groups.Key.Mode)!.Seats);
        var (all, count, level) = (new List<Group>(), 0, 0);
        foreach (var group in groups)
        {
            var chosen = group.Members.Max(LevelOf);
            if (count + group.Members.Length <= seats && (level == 0 || chosen == 0 || chosen == level))
            {
                all.Add(group);
                (count, level) = (count + group.Members.Length, Math.Max(level, chosen));
            }
        }
        // Then nobody else can come, so the wait counts from the first request, not from the last.
        var isEverybodyIn = people() <= count;
        var since = all.Min(group => group.Members[isEverybodyIn ? 0 : ^1].Since);
        if (count < seats && clock.GetElapsedTime(since) < (isEverybodyIn ? PatienceAlone : Patience))
        {
            return null;
        }
        // Teams are the first two seats and the last two: larger groups first, so that no pair is split, and players of the last match get their old teams.
        long[][] friends = [.. all.OrderByDescending(static group => group.Members.Length).Select(static group =>
            group.Members.Select(static wish => wish.Uuid).OrderBy(uuid => Array.IndexOf(group.Mates?.Players ?? [], uuid)).ToArray())];
        long[] players = [.. friends.SelectMany(static some => some)];
        return new(mode, players, level) { Friends = isEverybodyIn ? [players] : friends };
    }

    /// <summary>How long a group waits for players it knows; the strongest reason counts.</summary>
    private TimeSpan PatienceOf(Group group)
    {
        if (group.IsFull)
        {
            return TimeSpan.Zero;
        }
        var (mates, awaited) = (group.Mates, AwaitedBy(group).ToArray());
        if (group.Members is [var alone] && awaited.Any(other => mates is null || mates.AreFriends(alone.Uuid, other)))
        {
            // If the match began now, the friend would arrive to find nobody.
            return TimeSpan.MaxValue;
        }
        if (mates is not null && awaited.Length > 0 || group.Members.Any(IsReading))
        {
            return PatienceForReaders;
        }
        return awaited.Length > 0 || group.Members is [{ Destination.With: not "" }] ? PatienceForFriend : TimeSpan.Zero;
    }

    /// <summary>Players of the last match who may want to go on, or friends who may still accept.</summary>
    private IEnumerable<long> AwaitedBy(Group group)
    {
        if (group.IsFull)
        {
            return [];
        }
        if (group.Mates is { } mates)
        {
            return group.Members.Any(wish => LastOf(wish) is not null) ? mates.Players.Where(mate => IsAwaited(mate, mates)) : [];
        }
        return group.Members.SelectMany(wish => requests.Invitations.Where(invitation => invitation.From == wish.Uuid && invitation.Answer is null)).
            Select(static invitation => invitation.To);
    }

    private bool IsAwaited(long mate, Party mates) => requests.DestinationOf(mate) == mates.Seat && isThere(mate);

    private bool IsReading(Wish wish) =>
        requests.Invitations.Exists(invitation => invitation.To == wish.Uuid && invitation is { IsKnock: false, Answer: null });

    private int LevelOf(Wish wish) => wish.Destination!.Value.Level is var level and not 0 ? level : LastOf(wish)?.Level ?? 0;

    /// <summary>The match whose results the player has just left to play again.</summary>
    private Party? LastOf(Wish wish) => MatesOf(wish) is { } mates && wish.Before == mates.Seat ? mates : null;

    private Party? MatesOf(Wish wish) =>
        wish.Destination is { With: "" } destination && _parties.GetValueOrDefault(wish.Uuid) is { Players.Length: > 1 } party
            && party.Mode == destination.Mode ? party : null;
}
