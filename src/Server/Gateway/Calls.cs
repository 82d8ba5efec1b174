namespace Server;

/// <summary>Where somebody plays or will play: a room, or a match that they look for with a code which friends share.</summary>
internal readonly record struct Side(string? Vid, BattleEntryMode Mode = default, string With = "");

/// <summary>One player asks another to come to their side...</summary>
/// <param name="IsKnock">...or to be let in there.</param>
internal sealed record FriendCall(long From, long To, Side Side, bool IsKnock, long Since);

/// <summary>What players ask each other, until it has an answer or one of the two wants something else.</summary>
internal sealed class Calls(TimeProvider clock)
{
    /// <summary>Some take so long to read one. Until then they aren't taken into a match.</summary>
    private static readonly TimeSpan s_timeToRead = TimeSpan.FromSeconds(20);

    private readonly List<FriendCall> _open = [];

    public FriendCall? Find(long from, long to) => _open.Find(call => call.From == from && call.To == to);

    /// <summary>Those that the player has something to do with.</summary>
    public FriendCall[] Of(long uuid) => [.. _open.Where(call => call.From == uuid || call.To == uuid)];

    /// <summary>Somebody may still say yes.</summary>
    public bool HasAsked(long uuid) => _open.Exists(call => call.From == uuid);

    public bool IsReading(long uuid) => _open.Exists(call => call.To == uuid && !call.IsKnock && clock.GetElapsedTime(call.Since) < s_timeToRead);

    /// <summary>In place of what the same player has asked before.</summary>
    public void Add(long from, long to, Side side, bool isKnock = false)
    {
        _open.RemoveAll(call => call.From == from && call.To == to);
        _open.Add(new(from, to, side, isKnock, clock.GetTimestamp()));
    }

    public void Remove(FriendCall call) => _open.Remove(call);
}
