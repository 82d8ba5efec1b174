namespace Server;

/// <summary>A match that the matchmaker has arranged. Its players may want to play again together afterwards.</summary>
/// <param name="Level">The level that some of them have chosen, or 0.</param>
internal sealed record ArrangedMatch(BattleEntryMode Mode, long[] Players, int Level)
{
    /// <summary>The room of the match. Players who still have it as their destination after the match are looking at the results.</summary>
    public Destination Room { get; set; }

    /// <summary>Groups that came together, or stayed together after a match; a single group if nobody else is on the server.</summary>
    public long[][] FriendGroups { get; init; } = [];

    public bool AreFriends(long one, long other) => FriendGroups.Any(group => group.Contains(one) && group.Contains(other));
}

/// <summary>Decides who plays together, and when: a match begins when it is full or has waited long enough. Bots take the free seats.</summary>
/// <param name="isOnline">Whether a player is online and hasn't dropped out of their last match.</param>
/// <param name="isReliable">False for players who often fail to show up. They only meet each other, and their friends.</param>
internal sealed class Matchmaker(TimeProvider clock, MatchRequests requests, Func<int> countPlayers, Func<long, bool> isOnline, Func<long, bool> isReliable)
{
    private static readonly TimeSpan s_maxWaitForStrangers = TimeSpan.FromSeconds(5);
    private static readonly TimeSpan s_maxWaitAlone = TimeSpan.FromSeconds(1);

    /// <summary>How long friends wait for another friend.</summary>
    private static readonly TimeSpan s_maxWaitForFriend = TimeSpan.FromSeconds(20);

    /// <summary>How long a match waits for players who may still be looking at the results or reading an invitation.</summary>
    private static readonly TimeSpan s_maxWaitForReaders = TimeSpan.FromSeconds(30);

    /// <summary>The last match of each player.</summary>
    private readonly Dictionary<long, ArrangedMatch> _arrangedMatches = [];

    /// <summary>Players who stay together: those of the last match, friends who share a code, or a single player.</summary>
    private sealed record Group(BattleEntryMode Mode, ArrangedMatch? LastMatch, MatchRequest[] Members)
    {
        public bool IsFull => Members.Length == GameModes.Find(Mode)!.Seats;

        /// <summary>When the group began to wait for others: for players of the last match, when the second of them was back.</summary>
        public long Since => (LastMatch is not null && Members.Length > 1 ? Members[1] : Members[^1]).Since;
    }

    private IEnumerable<Group> Groups => requests.Searches
        .GroupBy(matchRequest => (matchRequest.Destination!.Value.Mode,
            GroupKey: FindLastMatch(matchRequest) ?? (matchRequest.Destination.Value.With is { Length: > 0 } partyCode ? partyCode : (object)matchRequest)))
        .Select(static group => new Group(group.Key.Mode, group.Key.GroupKey as ArrangedMatch, [.. group.Take(GameModes.Find(group.Key.Mode)!.Seats)]));

    /// <summary>A match that is due; null when there is none.</summary>
    public ArrangedMatch? FindDueMatch() => Groups.Where(group => clock.GetElapsedTime(group.Since) >= GetMaxWaitForKnownPlayers(group))
        .GroupBy(group => (group.Mode, group.Members.All(matchRequest => isReliable(matchRequest.Uuid)))).Select(TryFillMatch)
        .FirstOrDefault(static match => match is not null);

    /// <summary>Sends the players to their match.</summary>
    public void StartMatch(ArrangedMatch match, string vid)
    {
        match.Room = new(vid);
        foreach (var invitation in requests.Invitations.Where(invitation => match.Players.Contains(invitation.From) && match.Players.Contains(invitation.To)))
        {
            invitation.Destination = match.Room;
        }
        // Matches whose players never come back would stay in memory.
        foreach (var uuid in _arrangedMatches.Where(last => !last.Value.Players.Any(isOnline)).Select(static last => last.Key).ToArray())
        {
            _arrangedMatches.Remove(uuid);
        }
        foreach (var player in match.Players)
        {
            _arrangedMatches[player] = match;
            requests.SetDestination(player, match.Room);
        }
    }

    /// <summary>Players whose list of awaited players has changed, the new list, and those of the last match who won't come any more.</summary>
    public IEnumerable<(MatchRequest Request, long[] Awaited, long[] Gone)> UpdateAwaitedPlayers()
    {
        foreach (var group in Groups.ToArray())
        {
            long[] awaited = [.. GetAwaited(group)];
            foreach (var matchRequest in group.Members.Where(matchRequest => matchRequest.AwaitedPlayers?.SequenceEqual(awaited) != true))
            {
                // Players who come from the results don't know yet who has left before them.
                var expected = matchRequest.AwaitedPlayers ?? FindMatchJustLeft(matchRequest)?.Players ?? [];
                long[] gone = group.LastMatch is not { } match ? []
                    : [.. expected.Where(player => !IsAwaited(player, match) && group.Members.All(member => member.Uuid != player))];
                // When a player has left, the wait for others starts again.
                (matchRequest.AwaitedPlayers, matchRequest.Since) = (awaited, gone.Length > 0 ? clock.GetTimestamp() : matchRequest.Since);
                yield return (matchRequest, awaited, gone);
            }
        }
    }

    /// <summary>Fills one match. The group that came first always gets in; later ones are added if they fit.</summary>
    private ArrangedMatch? TryFillMatch(IGrouping<(BattleEntryMode Mode, bool AreReliable), Group> groups)
    {
        var (mode, seats) = (groups.Key.Mode, GameModes.Find(groups.Key.Mode)!.Seats);
        var (included, count, level) = (new List<Group>(), 0, 0);
        foreach (var group in groups)
        {
            var chosen = group.Members.Max(GetLevel);
            if (count + group.Members.Length <= seats && (level == 0 || chosen == 0 || chosen == level))
            {
                included.Add(group);
                (count, level) = (count + group.Members.Length, Math.Max(level, chosen));
            }
        }
        // If everybody on the server is included, nobody else can come, so the wait counts from the first request, not from the last.
        var isEverybodyIncluded = countPlayers() <= count;
        var since = included.Min(group => group.Members[isEverybodyIncluded ? 0 : ^1].Since);
        if (count < seats && clock.GetElapsedTime(since) < (isEverybodyIncluded ? s_maxWaitAlone : s_maxWaitForStrangers))
        {
            return null;
        }
        // Teams are the first two seats and the last two: larger groups first, so that no pair is split, and players of the last match in their old order.
        long[][] playersByGroup = [.. included.OrderByDescending(static group => group.Members.Length).Select(static group =>
            group.Members.Select(static matchRequest => matchRequest.Uuid).OrderBy(uuid => Array.IndexOf(group.LastMatch?.Players ?? [], uuid)).ToArray())];
        long[] players = [.. playersByGroup.SelectMany(static group => group)];
        return new(mode, players, level) { FriendGroups = isEverybodyIncluded ? [players] : playersByGroup };
    }

    /// <summary>How long a group waits for players it knows. If there are several reasons to wait, the longest wait counts.</summary>
    private TimeSpan GetMaxWaitForKnownPlayers(Group group)
    {
        if (group.IsFull)
        {
            return TimeSpan.Zero;
        }
        var (match, awaited) = (group.LastMatch, GetAwaited(group).ToArray());
        if (group.Members is [var alone] && awaited.Any(other => match is null || match.AreFriends(alone.Uuid, other)))
        {
            // If the match began now, the friend would come too late.
            return TimeSpan.MaxValue;
        }
        if (match is not null && awaited.Length > 0 || group.Members.Any(HasOpenInvitation))
        {
            return s_maxWaitForReaders;
        }
        // With is the party code: a player who has one also waits for the friends who share it.
        return awaited.Length > 0 || group.Members is [{ Destination.With: not "" }] ? s_maxWaitForFriend : TimeSpan.Zero;
    }

    /// <summary>Players of the last match who may want to go on, or friends who may still accept.</summary>
    private IEnumerable<long> GetAwaited(Group group)
    {
        if (group.IsFull)
        {
            return [];
        }
        if (group.LastMatch is { } match)
        {
            return group.Members.Any(matchRequest => FindMatchJustLeft(matchRequest) is not null) ? match.Players.Where(player => IsAwaited(player, match))
                : [];
        }
        return group.Members
            .SelectMany(matchRequest => requests.Invitations.Where(invitation => invitation.From == matchRequest.Uuid && invitation.Reply is null))
            .Select(static invitation => invitation.To);
    }

    private bool IsAwaited(long player, ArrangedMatch match) => requests.GetDestination(player) == match.Room && isOnline(player);

    private bool HasOpenInvitation(MatchRequest matchRequest) =>
        requests.Invitations.Exists(invitation => invitation.To == matchRequest.Uuid && invitation is { IsKnock: false, Reply: null });

    private int GetLevel(MatchRequest matchRequest) =>
        matchRequest.Destination!.Value.Level is var level and not 0 ? level : FindMatchJustLeft(matchRequest)?.Level ?? 0;

    /// <summary>The match whose results the player has just left to play again.</summary>
    private ArrangedMatch? FindMatchJustLeft(MatchRequest matchRequest) =>
        FindLastMatch(matchRequest) is { } match && matchRequest.PreviousDestination == match.Room ? match : null;

    private ArrangedMatch? FindLastMatch(MatchRequest matchRequest) =>
        matchRequest.Destination is { With: "" } destination && _arrangedMatches.GetValueOrDefault(matchRequest.Uuid) is { Players.Length: > 1 } match
            && match.Mode == destination.Mode ? match : null;
}
