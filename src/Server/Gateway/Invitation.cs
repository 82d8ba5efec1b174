namespace Server;

/// <summary>The state of an invitation.</summary>
internal enum InvitationState
{
    New,

    /// <summary>The question is on the friend's screen.</summary>
    Asked,

    /// <summary>Both are on their way.</summary>
    Coming,

    /// <summary>Both are there.</summary>
    Met,

    /// <summary>The sender has gone elsewhere.</summary>
    Left,

    /// <summary>The friend isn't coming.</summary>
    Refused,
}

/// <summary>An invitation to join the sender, or a request to be let in where the other player is.</summary>
internal sealed class Invitation(long from, long to, Destination destination)
{
    public const string Yes = "yes";
    public const string No = "said";
    public const string Elsewhere = "elsewhere";

    public long From => from;

    public long To => to;

    public Destination Destination { get; set; } = destination;

    public bool IsKnock => Destination.IsDoor;

    /// <summary>One of the constants above; null while there is no reply.</summary>
    public string? Answer { get; set; }

    /// <summary>Somebody in the room has agreed to let the sender in, but between two matches there is no room to enter.</summary>
    public bool IsPromised { get; set; }

    /// <summary>The last state that was sent to both players.</summary>
    public InvitationState Told { get; set; }
}
