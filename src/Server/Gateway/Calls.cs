namespace Server;

/// <summary>Where somebody plays or will play: a room, or a match that they look for with a code which friends share.</summary>
/// <param name="Level">The one that they have chosen there; 0 for any.</param>
internal readonly record struct Side(string? Vid, BattleEntryMode Mode = default, string With = "", int Level = 0);

/// <summary>
/// One player asks another to come to their side. It lasts until both are there, or one of them wants something else, and then the other one hears it.
/// </summary>
/// <param name="isKnock">They ask to be let in there.</param>
internal sealed class FriendCall(long from, long to, Side side, bool isKnock = false)
{
    public long From => from;

    public long To => to;

    public bool IsKnock => isKnock;

    public Side Side { get; set; } = side;

    /// <summary>Who was asked is on the way.</summary>
    public bool HasYes { get; set; }

    public long OtherThan(long uuid) => uuid == from ? to : from;
}

/// <summary>What players ask each other.</summary>
internal sealed class Calls
{
    private readonly List<FriendCall> _all = [];

    public FriendCall[] Answered => [.. _all.Where(static call => call.HasYes)];

    public FriendCall? Find(long from, long to) => _all.Find(call => call.From == from && call.To == to);

    /// <summary>Those that the player has something to do with.</summary>
    public FriendCall[] Of(long uuid) => [.. _all.Where(call => call.From == uuid || call.To == uuid)];

    /// <summary>Those who may still say yes to the player.</summary>
    public IEnumerable<long> AskedBy(long uuid) => _all.Where(call => call.From == uuid && !call.HasYes).Select(static call => call.To);

    /// <summary>A friend's question is on the screen.</summary>
    public bool IsReading(long uuid) => _all.Exists(call => call.To == uuid && call is { IsKnock: false, HasYes: false });

    /// <summary>In place of what the same player has asked before.</summary>
    public void Add(FriendCall call)
    {
        _all.RemoveAll(old => old.From == call.From && old.To == call.To);
        _all.Add(call);
    }

    /// <summary>False when it was over already.</summary>
    public bool Remove(FriendCall call) => _all.Remove(call);
}
