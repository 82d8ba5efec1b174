using System.Net;

namespace Client.Net;

/// <summary>Fetches one file, again and again if it must. Only whole files arrive; whether they are the right ones is for others to see.</summary>
internal sealed class WiseDownload : IDisposable
{
    public const int MaxRetryTimes = 10;

    private const int BlockSize = 64 * 1024;
    private static readonly TimeSpan Patience = TimeSpan.FromSeconds(10);
    private static readonly Lazy<HttpClient> s_client = new(static () => new HttpClient { Timeout = Timeout.InfiniteTimeSpan });

    private readonly CancellationTokenSource _end = new();
    private readonly string _url;
    private readonly string _savePath;
    private readonly long _longest;
    private readonly Task _work;
    private long _received;

    /// <param name="longest">In bytes. Whoever sends more could fill the disk.</param>
    public WiseDownload(string url, string savePath, long longest)
    {
        (_url, _savePath, _longest) = (url, savePath, longest);
        _work = Task.Run(Run);
    }

    /// <summary>Between two attempts.</summary>
    internal static TimeSpan Pause { get; set; } = TimeSpan.FromSeconds(2);

    public long DownloadByte => Volatile.Read(ref _received);

    public bool IsDone => _work.IsCompleted;

    public bool IsError => !_work.IsCompletedSuccessfully;

    /// <summary>Why it failed, for the player; empty when it was the connection, which tells them nothing.</summary>
    public string ErrorMessage => _work.Exception?.InnerException is { } e && !(IsOfTheLine(e) && e is not EndOfStreamException) ? e.Message : "";

    /// <summary>The file can't be written here.</summary>
    public bool IsDiskError => _work.Exception?.InnerException is { } e && !IsOfTheLine(e);

    public void Dispose() => _end.Cancel();

    /// <summary>Another attempt may go better; a full disk stays full.</summary>
    private static bool IsOfTheLine(Exception e) => e is EndOfStreamException || LineFaults.Include(e);

    private async Task Run()
    {
        for (var retries = 0; ; retries++)
        {
            try
            {
                await Attempt().ConfigureAwait(false);
                return;
            }
            catch (Exception e) when (retries < MaxRetryTimes && !_end.IsCancellationRequested && IsOfTheLine(e))
            {
                await Task.Delay(Pause, _end.Token).ConfigureAwait(false);
            }
        }
    }

    private async Task Attempt()
    {
        Volatile.Write(ref _received, 0);
        using var limit = CancellationTokenSource.CreateLinkedTokenSource(_end.Token);
        limit.CancelAfter(Patience);
        using var answer = await s_client.Value.GetAsync(_url, HttpCompletionOption.ResponseHeadersRead, limit.Token).ConfigureAwait(false);
        if (answer.StatusCode != HttpStatusCode.OK)
        {
            throw new HttpRequestException($"the server answers {(int)answer.StatusCode}");
        }
        var total = answer.Content.Headers.ContentLength is > 0 and var length ? length : throw new HttpRequestException("the server doesn't tell the length");
        if (total > _longest)
        {
            throw new HttpRequestException("the file is longer than its list says");
        }
        Directory.CreateDirectory(Path.GetDirectoryName(_savePath)!);
        await using var file = new FileStream(_savePath, FileMode.Create, FileAccess.Write);
        await using var body = await answer.Content.ReadAsStreamAsync(limit.Token).ConfigureAwait(false);
        var block = new byte[BlockSize];
        while (true)
        {
            limit.CancelAfter(Patience);
            var count = await body.ReadAsync(block, limit.Token).ConfigureAwait(false);
            if (count == 0)
            {
                break;
            }
            await file.WriteAsync(block.AsMemory(0, count), limit.Token).ConfigureAwait(false);
            Volatile.Write(ref _received, _received + count);
        }
        if (DownloadByte != total)
        {
            throw new EndOfStreamException($"download data the length=={total}");
        }
    }
}
