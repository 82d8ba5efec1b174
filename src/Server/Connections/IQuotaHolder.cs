namespace Server;

/// <summary>Holds a share of a limited resource.</summary>
internal interface IQuotaHolder
{
    /// <summary>Read from any thread while the quota is locked, so it has to be fast.</summary>
    Priority Priority { get; }

    /// <summary>Called when the share goes to another requester.</summary>
    void Evict();
}

/// <summary>The priority of a holder or requester. When all shares are taken, a requester may replace the holder with the lowest priority.</summary>
internal enum Priority
{
    /// <summary>The share isn't in use.</summary>
    Idle,

    /// <summary>It isn't known yet what the share is for.</summary>
    Unidentified,

    /// <summary>The share belongs to an account that may be one of many created today.</summary>
    NewAccount,

    /// <summary>The share belongs to one of the <see cref="RegularPlayers"/>, so not to one of many accounts that somebody has just created.</summary>
    RegularPlayer,

    /// <summary>The share is never taken away: it belongs to a player in a match, or to a room in which people play or have met.</summary>
    Playing,
}
