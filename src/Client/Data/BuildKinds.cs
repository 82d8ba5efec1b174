namespace Client.Data;

/// <summary>Which servers a build is made for.</summary>
public enum ServerPlatform
{
    ServerRelease = 1,
    ServerPublicTest = 2,
    ServerDev = 3,
    ServerQA = 4,
    ServerPublicTest2 = 5,
    ServerTencentDev = 6,
    ServerTestTouTiao = 7,
}

/// <summary>How much a device may keep in memory; <see cref="Tie"/> is the lowest class.</summary>
public enum MemoryUseageType
{
    Tie = 0,
    Normal = 1,
    CacheMore = 2,
}

/// <summary>How much a device can compute; <see cref="Tie"/> is the lowest class.</summary>
public enum CpuUseageType
{
    Tie = 0,
    Normal = 1,
    Full = 2,
}
