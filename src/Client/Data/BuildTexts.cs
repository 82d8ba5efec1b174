using System.Globalization;

namespace Client.Data;

/// <summary>What a build tells about itself in small text files that it carries. A missing file is looked for again each time.</summary>
internal sealed class BuildTexts(Func<string, string?> read)
{
    private string? _version;
    private int _serverPlatform;
    private int _downloadSources = -1;

    /// <summary>Empty when the build doesn't tell.</summary>
    public string Version => (_version ??= read("__VERSION__")?.Trim()) ?? "";

    public string FirmVersionList => read("FSFirmVersionList") ?? "";

    public int ServerPlatform
    {
        get
        {
            if (_serverPlatform <= 0)
            {
                _serverPlatform = ReadNumber("__SERVER_TYPE__") ?? -1;
            }
            return _serverPlatform >= 0 ? _serverPlatform : (int)Data.ServerPlatform.ServerDev;
        }
    }

    public int DownloadSources
    {
        get
        {
            if (_downloadSources < 0)
            {
                _downloadSources = ReadNumber("__DOWNLOAD_SOURCES__") ?? -1;
            }
            return Math.Max(0, _downloadSources);
        }
    }

    /// <summary>Null without the file, 0 when it holds no number.</summary>
    private int? ReadNumber(string name) => read(name) is not { } text
        ? null
        : int.TryParse(text, CultureInfo.InvariantCulture, out var number) ? number : 0;
}
