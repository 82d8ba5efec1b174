namespace Client.Net;

/// <summary>The server's record of the newest version. Its properties have the names of the fields in the file.</summary>
public sealed class MAX_VERSION
{
    public string? Version { get; set; } = "";

    /// <summary>The digest of the whole program.</summary>
    public string? MD5 { get; set; } = "";

    /// <summary>The size of the whole program in bytes.</summary>
    public int FileSize { get; set; } = 5000;

    /// <summary>The download page of the program.</summary>
    public string? Url { get; set; } = "";

    /// <summary>The page that opens instead of <see cref="Url"/> when <see cref="CDN"/> is empty.</summary>
    public string? RollBackUrl { get; set; } = "";
    public string? FileVersionListMD5 { get; set; } = "";

    /// <summary>The base address of new files.</summary>
    public string? CDN { get; set; } = "";

    public bool IsLegal() => Version is { Length: > 4 } && MD5 is { Length: > 0 } && Url is { Length: > 5 } && FileSize > 0
        // The digest becomes a part of the name of the update's folder.
        && (FileVersionListMD5 ?? "").All(char.IsAsciiLetterOrDigit);
}
