using System.Globalization;

namespace Client.Data;

/// <summary>Facts about a build, from small text files that come with it. A missing file is looked for again each time.</summary>
internal sealed class BuildInfo(Func<string, string?> read)
{
    public string? CachedVersion { get; set; }

    public int CachedPlatform { get; set; }

    public int CachedChannel { get; set; } = -1;

    /// <summary>Empty if the build has no version file.</summary>
    public string Version => (CachedVersion ??= read("__VERSION__")?.Trim()) ?? "";

    /// <summary>The list of the files that the build carries.</summary>
    public string FirmVersionList => read("FSFirmVersionList") ?? "";

    /// <summary>Which servers the build is made for: a value of <see cref="Data.ServerPlatform"/>.</summary>
    public int ServerPlatform
    {
        get
        {
            if (CachedPlatform <= 0)
            {
                CachedPlatform = ReadNumber("__SERVER_TYPE__") ?? -1;
            }
            return CachedPlatform >= 0 ? CachedPlatform : (int)Data.ServerPlatform.ServerDev;
        }
    }

    /// <summary>The number of the channel through which the build is distributed.</summary>
    public int Channel
    {
        get
        {
            if (CachedChannel < 0)
            {
                CachedChannel = ReadNumber("__DOWNLOAD_SOURCES__") ?? -1;
            }
            return Math.Max(0, CachedChannel);
        }
    }

    /// <summary>Null without the file, 0 when it holds no number.</summary>
    private int? ReadNumber(string name) => read(name) is not { } text
        ? null
        : int.TryParse(text, CultureInfo.InvariantCulture, out var number) ? number : 0;
}
