namespace Server;

/// <summary>What has become of a call.</summary>
internal enum CallState
{
    New,

    /// <summary>The question is on the friend's screen.</summary>
    Asked,

    /// <summary>Both are on their way.</summary>
    Coming,

    /// <summary>Both are there.</summary>
    Met,

    /// <summary>Who has called is elsewhere by now.</summary>
    Left,

    /// <summary>Who was called doesn't come.</summary>
    Refused,
}

/// <summary>One player asks another to come to their side, or to let them in there.</summary>
internal sealed class FriendCall(long from, long to, Side side)
{
    public const string Yes = "yes";
    public const string No = "said";
    public const string Elsewhere = "elsewhere";

    public long From => from;

    public long To => to;

    public Side Side { get; set; } = side;

    public bool IsKnock => Side.IsDoor;

    /// <summary>One word; null before there is one.</summary>
    public string? Answer { get; set; }

    /// <summary>Somebody there opens the door, but between two matches there is no room behind it.</summary>
    public bool IsPromised { get; set; }

    /// <summary>What the two know of it.</summary>
    public CallState Told { get; set; }
}
