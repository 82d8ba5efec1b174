namespace Client.Data;

/// <summary>The channel through which a build is distributed. The build sends its number when it asks a server for updates.</summary>
public enum DownloadSources
{
    /// <summary>"Original": the default.</summary>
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
