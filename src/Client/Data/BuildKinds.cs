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

[Spare]
public enum DownloadSource
{
    _Origned = 0,
    _HaoYouKuaiBao = 1,
    _4399 = 2,
    _TapTap = 3,
}

/// <summary>The channel through which a build is distributed; servers keep a version record for each number.</summary>
[Spare]
public enum DownloadSources
{
    _Origned = 0,
    _HaoYouKuaiBao = 1,
    _4399 = 2,
    _QiShi = 3,
    _HuLai = 4,
    _HuaWei = 5,
    _XiaoMi = 6,
    _JiuYou = 7,
    _18183 = 8,
    _Tencent = 9,
    _BaiDu = 10,
    _OPPO = 11,
    _VIVO = 12,
    _MeiZhu = 13,
    _Bliblibli = 14,
    _TapTap = 15,
    _OrignedSearchBaidu = 16,
    _OrignedSearchBaiduPZ = 17,
    _MEDIA18 = 18,
    _MEDIA19 = 19,
    TouTiaoWg = 20,
}

[Spare]
public enum GamePlatform
{
    Android = 0,
    IOS = 1,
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
