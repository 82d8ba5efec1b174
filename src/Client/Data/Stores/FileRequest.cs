namespace Client.Data;

/// <summary>Reads a file in the background; a coroutine can yield it.</summary>
public sealed class FileRequest(string path) : CustomYieldInstruction
{
    private readonly Task<byte[]> _reading = File.ReadAllBytesAsync(path);

    public string url { get; } = "file://" + path;

    public bool isDone => _reading.IsCompleted;

    public override bool keepWaiting => !isDone;

    /// <summary>Empty when the file was read.</summary>
    public string error => _reading.Exception?.InnerException?.Message ?? "";

    /// <summary>Null until the file is read, and when it can't be.</summary>
    public byte[]? bytes => _reading.IsCompletedSuccessfully ? _reading.Result : null;

    public string text => bytes is { } read ? System.Text.Encoding.UTF8.GetString(read) : "";
}
