namespace Client.Net;

/// <summary>What the server says of the newest version. Fields have the names of the file.</summary>
public sealed class MAX_VERSION
{
    public string? Version { get; set; } = "";

    /// <summary>Of the whole program.</summary>
    public string? MD5 { get; set; } = "";
    public int FileSize { get; set; } = 5000;

    /// <summary>The page from which the program can be had.</summary>
    public string? Url { get; set; } = "";

    /// <summary>The page for those who get no files.</summary>
    public string? RollBackUrl { get; set; } = "";
    public string? FileVersionListMD5 { get; set; } = "";

    /// <summary>Where new files lie.</summary>
    public string? CDN { get; set; } = "";

    public bool IsLegal() => Version is { Length: > 4 } && MD5 is { Length: > 0 } && Url is { Length: > 5 } && FileSize > 0
        // An update's folder is named after it.
        && (FileVersionListMD5 ?? "").All(char.IsAsciiLetterOrDigit);
}
