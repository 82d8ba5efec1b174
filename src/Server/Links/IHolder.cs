namespace Server;

/// <summary>Has a part of what others want, too.</summary>
internal interface IHolder
{
    /// <summary>Read on any thread, while others wait.</summary>
    Worth Worth { get; }

    /// <summary>Somebody gets it who deserves it more.</summary>
    void GiveWay();
}

/// <summary>What speaks for whoever has or wants something. When it is all taken, the least goes first.</summary>
internal enum Worth
{
    /// <summary>Nobody uses what is kept.</summary>
    Unused,

    /// <summary>Nobody can know yet what it is for.</summary>
    New,

    /// <summary>It belongs to an account, maybe one of many that somebody has made today.</summary>
    Stranger,

    /// <summary>It belongs to an account that has played here before today. No program earns that within an evening.</summary>
    Regular,

    /// <summary>Somebody is in the middle of a match: it is nobody else's.</summary>
    Playing,
}
