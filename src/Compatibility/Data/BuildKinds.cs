namespace Client.Data;

/// <summary>The channel through which a build is distributed, such as an app store.</summary>
public enum DownloadSource
{
    /// <summary>"Original": the default.</summary>
    _Origned = 0,
    _HaoYouKuaiBao = 1,
    _4399 = 2,
    _TapTap = 3,
}

public enum GamePlatform
{
    Android = 0,
    IOS = 1,
}
