using System.Text;

namespace Client.Net;

/// <summary>One question to a web server. A task can yield it; the game goes on meanwhile.</summary>
public sealed class WebRequest : CustomYieldInstruction
{
    /// <summary>Seconds for those who don't say how long they would wait.</summary>
    public const float TimeOut = 15;

    private const int LongestAnswer = 32 << 20;

    private static readonly Lazy<HttpClient> s_client = new(static () => new HttpClient
    {
        Timeout = System.Threading.Timeout.InfiniteTimeSpan,
        MaxResponseContentBufferSize = LongestAnswer,
    });

    private readonly Task<Answer> _answer;

    /// <summary>Tells when time is up. Tests stop it: on a busy machine an answer may take its time.</summary>
    internal static TimeProvider Clock { get; set; } = TimeProvider.System;

    /// <param name="Code">0 when none came.</param>
    private readonly record struct Answer(int Code, byte[] Bytes, string Error, bool HasNoSafeLine = false);

    private WebRequest(string? url, Func<HttpContent>? body, float seconds, string? right = null, string? known = null)
    {
        // Even the first look at the network takes a moment. Scripts may have no address.
        _answer = Task.Run(() => Ask(url ?? "", body?.Invoke(), seconds, right, known));
    }

    public bool isDone => _answer.IsCompleted;

    public override bool keepWaiting => !isDone;

    /// <summary>0 when no answer came.</summary>
    public int code => isDone ? _answer.Result.Code : 0;

    /// <summary>Also false for a text that says what went wrong.</summary>
    public bool isOk => code == 200;

    public byte[] bytes => isDone ? _answer.Result.Bytes : [];

    /// <summary>The whole answer, whatever the code; empty without one.</summary>
    public string text => Encoding.UTF8.GetString(bytes).TrimStart('\uFEFF');

    /// <summary>Why no answer came.</summary>
    public string error => isDone ? _answer.Result.Error : "";

    /// <summary>Somebody is there, but can't prove who it is.</summary>
    public bool hasNoSafeLine => isDone && _answer.Result.HasNoSafeLine;

    public static WebRequest Get(string url, float seconds = TimeOut) => new(url, null, seconds);

    /// <param name="known">The tag of what one has already: if that is still all, the answer is empty.</param>
    public static WebRequest GetNews(string url, string known) => new(url, null, TimeOut, known: known);

    public static WebRequest PostForm(string url, string field, string value, float seconds = TimeOut) =>
        new(url, () => new FormUrlEncodedContent([new(field, value)]), seconds);

    /// <param name="right">Shows that one may.</param>
    public static WebRequest PostBytes(string url, byte[] bytes, string right) => new(url, () => new ByteArrayContent(bytes), TimeOut, right);

    private static async Task<Answer> Ask(string url, HttpContent? body, float seconds, string? right, string? known)
    {
        try
        {
            using var limit = new CancellationTokenSource(TimeSpan.FromSeconds(seconds), Clock);
            using var request = new HttpRequestMessage(body is null ? HttpMethod.Get : HttpMethod.Post, url) { Content = body };
            if (ServerAddress.RouteTo(url) is { } route)
            {
                request.Headers.Add(ServerRoute.Header, route);
            }
            if (right is not null)
            {
                request.Headers.TryAddWithoutValidation("Authorization", right);
            }
            if (known is not null)
            {
                request.Headers.TryAddWithoutValidation("If-None-Match", known);
            }
            using var answer = await s_client.Value.SendAsync(request, limit.Token).ConfigureAwait(false);
            return new((int)answer.StatusCode, await answer.Content.ReadAsByteArrayAsync(limit.Token).ConfigureAwait(false), "");
        }
        catch (Exception e) when (LineFaults.Include(e) || e is IOException or UriFormatException or InvalidOperationException or NotSupportedException)
        {
            // The last three: an address that is none.
            return new(0, [], e.GetBaseException().Message, e is HttpRequestException { HttpRequestError: HttpRequestError.SecureConnectionError });
        }
    }
}
