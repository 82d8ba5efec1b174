namespace Client.Data;

/// <summary>Reads a file in the background; a coroutine can yield it.</summary>
public sealed class FileRequest(string path) : CustomYieldInstruction
{
    private readonly Task<byte[]> _readTask = File.ReadAllBytesAsync(path);

    public string url { get; } = "file://" + path;

    public bool isDone => _readTask.IsCompleted;

    public override bool keepWaiting => !isDone;

    /// <summary>Empty unless the file couldn't be read.</summary>
    public string error => _readTask.Exception?.InnerException?.Message ?? "";

    /// <summary>Null until the file is read, and when it can't be.</summary>
    public byte[]? bytes => _readTask.IsCompletedSuccessfully ? _readTask.Result : null;

    public string text => bytes is { } read ? System.Text.Encoding.UTF8.GetString(read) : "";
}
