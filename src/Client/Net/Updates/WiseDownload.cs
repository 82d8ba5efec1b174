using System.Net;

namespace Client.Net;

/// <summary>Downloads the files of an update, several at once, with retries. Works on threads of the pool.</summary>
internal sealed class WiseDownload : IDisposable
{
    public const int MaxRetryTimes = 10;

    /// <summary>Few, since a server limits the connections from one address, which several players may share.</summary>
    private const int MaxConcurrentDownloads = 4;
    private const int BlockSize = 64 * 1024;
    private static readonly TimeSpan s_receiveTimeout = TimeSpan.FromSeconds(10);
    private static readonly Lazy<HttpClient> s_client = new(static () => new HttpClient { Timeout = Timeout.InfiniteTimeSpan });

    private readonly CancellationTokenSource _cancellation = new();
    private readonly string _address;
    private readonly Task _work;
    private int _files;
    private int _bytes;

    /// <param name="address">The web address of the folder with the files.</param>
    public WiseDownload(string address, IReadOnlyList<FileVersion> files)
    {
        _address = address;
        var options = new ParallelOptions { MaxDegreeOfParallelism = MaxConcurrentDownloads, CancellationToken = _cancellation.Token };
        _work = Task.Run(() => Parallel.ForEachAsync(files, options, Fetch));
    }

    /// <summary>The time between two attempts.</summary>
    internal static TimeSpan RetryDelay { get; set; } = TimeSpan.FromSeconds(2);

    /// <summary>The number of complete files.</summary>
    public int Files => Volatile.Read(ref _files);

    /// <summary>The number of downloaded bytes, those of unfinished files included.</summary>
    public int Bytes => Volatile.Read(ref _bytes);

    public bool IsDone => _work.IsCompleted;

    /// <summary>Why it failed. Null after a success; empty after an error of the network or the server, except an <see cref="EndOfStreamException"/>.</summary>
    public string? Failure =>
        _work.IsCompletedSuccessfully ? null
        : FirstError is { } e && !(IsConnectionError(e) && e is not EndOfStreamException) ? e.Message
        : "";

    /// <summary>Whether it failed because a file can't be written on this machine.</summary>
    public bool IsDiskError => FirstError is { } e && !IsConnectionError(e);

    /// <summary>It also ends the other downloads.</summary>
    private Exception? FirstError => _work.Exception?.InnerException;

    public void Dispose() => _cancellation.Cancel();

    /// <summary>After a connection error another attempt may succeed; a full disk stays full.</summary>
    private static bool IsConnectionError(Exception e) => e is EndOfStreamException || NetworkErrors.IsNetworkError(e);

    private async ValueTask Fetch(FileVersion entry, CancellationToken cancellation)
    {
        // Files that were complete before the connection broke aren't downloaded again.
        if (UpdateStorage.IsDownloaded(entry))
        {
            Interlocked.Add(ref _bytes, entry.size);
        }
        else
        {
            await DownloadWithRetries(entry, cancellation).ConfigureAwait(false);
            if (!UpdateStorage.IsDownloaded(entry))
            {
                throw new HttpRequestException("the file doesn't match its digest");
            }
        }
        Interlocked.Increment(ref _files);
    }

    private async Task DownloadWithRetries(FileVersion entry, CancellationToken cancellation)
    {
        for (var retries = 0; ; retries++)
        {
            try
            {
                await Download(entry, cancellation).ConfigureAwait(false);
                return;
            }
            catch (Exception e) when (retries < MaxRetryTimes && !cancellation.IsCancellationRequested && IsConnectionError(e))
            {
                await Task.Delay(RetryDelay, cancellation).ConfigureAwait(false);
            }
        }
    }

    private async Task Download(FileVersion entry, CancellationToken cancellation)
    {
        using var timeout = CancellationTokenSource.CreateLinkedTokenSource(cancellation);
        timeout.CancelAfter(s_receiveTimeout);
        using var response = await s_client.Value.GetAsync($"{_address}/{Uri.EscapeDataString(entry.file).Replace("%2F", "/")}",
            HttpCompletionOption.ResponseHeadersRead, timeout.Token).ConfigureAwait(false);
        if (response.StatusCode != HttpStatusCode.OK)
        {
            throw new HttpRequestException($"the server answers {(int)response.StatusCode}");
        }
        var total = response.Content.Headers.ContentLength is > 0 and var length ? length
            : throw new HttpRequestException("the server doesn't tell the length");
        // A longer file could fill the disk.
        if (total > entry.size)
        {
            throw new HttpRequestException("the file is longer than the list of files says");
        }
        var path = UpdateStorage.GetIncomingPath(entry.file);
        Directory.CreateDirectory(Path.GetDirectoryName(path)!);
        await using var file = new FileStream(path, FileMode.Create, FileAccess.Write);
        await using var body = await response.Content.ReadAsStreamAsync(timeout.Token).ConfigureAwait(false);
        var block = new byte[Math.Min(total, BlockSize)];
        var received = 0;
        try
        {
            while (received < total)
            {
                timeout.CancelAfter(s_receiveTimeout);
                var count = await body.ReadAsync(block, timeout.Token).ConfigureAwait(false);
                if (count == 0)
                {
                    // The response has ended before its announced length.
                    throw new EndOfStreamException($"download data the length=={total}");
                }
                await file.WriteAsync(block.AsMemory(0, count), timeout.Token).ConfigureAwait(false);
                received += count;
                Interlocked.Add(ref _bytes, count);
            }
        }
        catch
        {
            Interlocked.Add(ref _bytes, -received);
            throw;
        }
    }
}
