namespace Client.Community;

/// <summary>One attempt to download a file, on a thread of the pool.</summary>
internal sealed class FileDownload : IDisposable
{
    public const int MaxFileBytes = 64 << 20;

    private const int BlockSize = 64 * 1024;

    /// <summary>The bytes that are assumed to be still to come while the length is unknown.</summary>
    private const float AssumedRemainingBytes = 1 << 20;

    private readonly CancellationTokenSource _cancellation = new();
    private readonly Task<byte[]> _work;
    private readonly int _maxBytes;
    private float _progress;

    public FileDownload(string url, int maxBytes = MaxFileBytes)
    {
        _maxBytes = maxBytes;
        _work = Task.Run(() => Download(url));
        // Observes the exception, since the result may never be read.
        _work.ContinueWith(static work => work.Exception, TaskContinuationOptions.OnlyOnFaulted);
    }

    /// <summary>From 0 to 1.</summary>
    public float Progress => Volatile.Read(ref _progress);

    public bool IsDone => _work.IsCompleted;

    /// <summary>Null while the download is running, and if it has failed.</summary>
    public byte[]? Bytes => _work.IsCompletedSuccessfully ? _work.Result : null;

    /// <summary>Why it has failed; "timeout" for a download that is given up while it is still running.</summary>
    public string Error => _work.Exception?.InnerException?.Message ?? "timeout";

    public void Dispose() => _cancellation.Cancel();

    private async Task<byte[]> Download(string url)
    {
        using var response = await PluginNetwork.SendRequest(url, _cancellation.Token).ConfigureAwait(false);
        response.EnsureSuccessStatusCode();
        var length = response.Content.Headers.ContentLength ?? 0;
        using var source = await response.Content.ReadAsStreamAsync(_cancellation.Token).ConfigureAwait(false);
        ThrowIfTooLarge(length);
        // If the stated length is right, the buffer itself is the result, without another copy.
        using var file = new MemoryStream((int)length);
        var block = new byte[BlockSize];
        while (await source.ReadAsync(block, _cancellation.Token).ConfigureAwait(false) is > 0 and var count)
        {
            ThrowIfTooLarge(file.Length + count);
            file.Write(block, 0, count);
            Volatile.Write(ref _progress, length > 0 ? Math.Min(1, (float)file.Length / length) : file.Length / (file.Length + AssumedRemainingBytes));
        }
        Volatile.Write(ref _progress, 1);
        return file.Length == file.Capacity ? file.GetBuffer() : file.ToArray();
    }

    private void ThrowIfTooLarge(long length)
    {
        if (length > _maxBytes)
        {
            throw new IOException("the file is too large");
        }
    }
}
