using System.Text;

namespace Client.Net;

/// <summary>A request to a web server. Coroutines can yield it to wait for the answer.</summary>
public sealed class WebRequest : CustomYieldInstruction
{
    /// <summary>The default timeout in seconds.</summary>
    public const float TimeOut = 15;

    private const int LongestAnswer = 32 << 20;

    private static readonly Lazy<HttpClient> s_client = new(static () => new HttpClient
    {
        Timeout = System.Threading.Timeout.InfiniteTimeSpan,
        MaxResponseContentBufferSize = LongestAnswer,
    });

    private readonly Task<Answer> _answer;

    /// <summary>The clock for timeouts. Tests stop it, since answers may take long on a busy machine.</summary>
    internal static TimeProvider Clock { get; set; } = TimeProvider.System;

    /// <param name="Code">The HTTP status; 0 without an answer.</param>
    private readonly record struct Answer(int Code, byte[] Bytes, string Error, bool HasNoSafeLine = false);

    private WebRequest(string? url, Func<HttpContent>? body, float seconds, string? right = null, string? known = null)
    {
        // On another thread, since even the first access to the network takes a moment. Scripts may have no address.
        _answer = Task.Run(() => Ask(url ?? "", body?.Invoke(), seconds, right, known));
    }

    public bool isDone => _answer.IsCompleted;

    public override bool keepWaiting => !isDone;

    /// <summary>The HTTP status; 0 without an answer.</summary>
    public int code => isDone ? _answer.Result.Code : 0;

    /// <summary>Also false for an answer that describes an error.</summary>
    public bool isOk => code == 200;

    public byte[] bytes => isDone ? _answer.Result.Bytes : [];

    /// <summary>The whole answer, whatever the code; empty without one.</summary>
    public string text => Encoding.UTF8.GetString(bytes).TrimStart('\uFEFF');

    /// <summary>Why no answer came.</summary>
    public string error => isDone ? _answer.Result.Error : "";

    /// <summary>The server answers, but without a certificate that is trusted.</summary>
    public bool hasNoSafeLine => isDone && _answer.Result.HasNoSafeLine;

    public static WebRequest Get(string url, float seconds = TimeOut) => new(url, null, seconds);

    /// <param name="known">The tag of the content that the caller has: if it is still current, the answer is empty.</param>
    public static WebRequest GetNews(string url, string known) => new(url, null, TimeOut, known: known);

    public static WebRequest PostForm(string url, string field, string value, float seconds = TimeOut) =>
        new(url, () => new FormUrlEncodedContent([new(field, value)]), seconds);

    /// <param name="right">The Authorization header.</param>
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
        catch (Exception e) when (
            NetworkErrors.IsNetworkError(e) || e is IOException or UriFormatException or InvalidOperationException or NotSupportedException)
        {
            // The last three mean an invalid address.
            return new(0, [], e.GetBaseException().Message, e is HttpRequestException { HttpRequestError: HttpRequestError.SecureConnectionError });
        }
    }
}
