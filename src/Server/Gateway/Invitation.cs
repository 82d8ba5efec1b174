namespace Server;

/// <summary>The state of an invitation.</summary>
internal enum InvitationState
{
    New,

    /// <summary>The question is on the friend's screen.</summary>
    Pending,

    /// <summary>Both have the same destination, but aren't there together yet.</summary>
    Accepted,

    /// <summary>Both are there.</summary>
    Completed,

    /// <summary>The sender has gone elsewhere.</summary>
    Withdrawn,

    /// <summary>The friend isn't coming, or doesn't let the sender in.</summary>
    Failed,
}

/// <summary>An invitation to join the sender, or a knock: a request to be let into the room of the other player.</summary>
internal sealed class Invitation(long from, long to, Destination destination)
{
    // The replies. Only Declined is sent to clients, as the reason for a refusal.
    public const string Accepted = "yes";
    public const string Declined = "said";
    public const string Busy = "elsewhere";

    public long From => from;

    public long To => to;

    public Destination Destination { get; set; } = destination;

    public bool IsKnock => Destination.IsKnock;

    /// <summary>One of the replies above; null while there is no reply.</summary>
    public string? Reply { get; set; }

    /// <summary>A player has agreed to let the sender in, but the room can't be joined now. The first one who returns to it lets the sender in.</summary>
    public bool IsPromised { get; set; }

    /// <summary>The last state that <see cref="MatchmakingCoordinator"/> has handled.</summary>
    public InvitationState LastHandledState { get; set; }
}
