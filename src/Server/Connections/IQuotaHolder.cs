namespace Server;

/// <summary>Holds a share of a limited resource.</summary>
internal interface IQuotaHolder
{
    /// <summary>Read on any thread, while others wait.</summary>
    Priority Priority { get; }

    /// <summary>Called when the share goes to another requester.</summary>
    void Evict();
}

/// <summary>The priority of a holder or requester. When all shares are taken, the holder with the lowest priority loses one.</summary>
internal enum Priority
{
    /// <summary>The share isn't in use.</summary>
    Unused,

    /// <summary>It isn't known yet what the share is for.</summary>
    Unidentified,

    /// <summary>It belongs to an account that may be one of many created today.</summary>
    NewAccount,

    /// <summary>It belongs to an account that has played here before today. No program earns that within an evening.</summary>
    Regular,

    /// <summary>It belongs to a player in a match, who never loses it.</summary>
    Playing,
}
