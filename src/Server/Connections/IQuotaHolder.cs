namespace Server;

/// <summary>Holds a share of a limited resource.</summary>
internal interface IQuotaHolder
{
    /// <summary>Read on any thread, while others wait.</summary>
    Priority Priority { get; }

    /// <summary>The share goes to somebody with a higher priority.</summary>
    void Evict();
}

/// <summary>The priority of those who hold or want a share. When all are taken, the lowest one loses theirs.</summary>
internal enum Priority
{
    /// <summary>The share isn't in use.</summary>
    Unused,

    /// <summary>It isn't known yet what the share is for.</summary>
    Unidentified,

    /// <summary>It belongs to an account, maybe one of many that somebody has made today.</summary>
    NewAccount,

    /// <summary>It belongs to an account that has played here before today. No program earns that within an evening.</summary>
    Regular,

    /// <summary>A player in the middle of a match: nobody takes that share.</summary>
    Playing,
}
