using System.Text;

namespace Client.Net;

/// <summary>A request to a web server. Coroutines can yield it to wait for the response.</summary>
public sealed class WebRequest : CustomYieldInstruction
{
    /// <summary>The default timeout in seconds.</summary>
    public const float TimeOut = 15;

    private const int MaxResponseBytes = 32 << 20;

    private static readonly Lazy<HttpClient> s_client = new(static () => new HttpClient
    {
        Timeout = System.Threading.Timeout.InfiniteTimeSpan,
        MaxResponseContentBufferSize = MaxResponseBytes,
    });

    private readonly Task<Response> _response;

    /// <summary>The clock for timeouts. Tests stop it, since responses may take long on a busy machine.</summary>
    internal static TimeProvider Clock { get; set; } = TimeProvider.System;

    /// <param name="Code">The HTTP status; 0 without a response.</param>
    private readonly record struct Response(int Code, byte[] Bytes, string Error, bool HasUntrustedCertificate = false);

    private WebRequest(string? url, Func<HttpContent>? body, float seconds, string? authorization = null, string? knownTag = null)
    {
        // Starts on another thread, since even the first access to the network takes a moment. The address is null if a script has none.
        _response = Task.Run(() => SendRequest(url ?? "", body?.Invoke(), seconds, authorization, knownTag));
    }

    public bool isDone => _response.IsCompleted;

    public override bool keepWaiting => !isDone;

    /// <summary>The HTTP status; 0 without a response.</summary>
    public int code => isDone ? _response.Result.Code : 0;

    /// <summary>Also false for a response that describes an error or unchanged content.</summary>
    public bool isOk => code == 200;

    public byte[] bytes => isDone ? _response.Result.Bytes : [];

    /// <summary>The response's body, whatever the code; empty without a response.</summary>
    public string text => Encoding.UTF8.GetString(bytes).TrimStart('\uFEFF');

    /// <summary>Why there was no response.</summary>
    public string error => isDone ? _response.Result.Error : "";

    /// <summary>No secure connection to the server is possible, mostly since it has no trusted certificate.</summary>
    public bool hasUntrustedCertificate => isDone && _response.Result.HasUntrustedCertificate;

    public static WebRequest Get(string url, float seconds = TimeOut) => new(url, null, seconds);

    /// <param name="knownTag">The tag of the content that the caller has: if it is still current, the response is empty.</param>
    public static WebRequest GetIfChanged(string url, string knownTag) => new(url, null, TimeOut, knownTag: knownTag);

    public static WebRequest PostForm(string url, string field, string value, float seconds = TimeOut) =>
        new(url, () => new FormUrlEncodedContent([new(field, value)]), seconds);

    /// <param name="authorization">The Authorization header.</param>
    public static WebRequest PostBytes(string url, byte[] bytes, string authorization) => new(url, () => new ByteArrayContent(bytes), TimeOut, authorization);

    private static async Task<Response> SendRequest(string url, HttpContent? body, float seconds, string? authorization, string? knownTag)
    {
        try
        {
            using var timeout = new CancellationTokenSource(TimeSpan.FromSeconds(seconds), Clock);
            using var request = new HttpRequestMessage(body is null ? HttpMethod.Get : HttpMethod.Post, url) { Content = body };
            // Reports the addresses by which the game reaches the server: those in the response are built from them.
            if (ServerAddress.GetRoute(url) is { } route)
            {
                request.Headers.Add(ServerRoute.Header, route);
            }
            if (authorization is not null)
            {
                request.Headers.TryAddWithoutValidation("Authorization", authorization);
            }
            if (knownTag is not null)
            {
                request.Headers.TryAddWithoutValidation("If-None-Match", knownTag);
            }
            using var response = await s_client.Value.SendAsync(request, timeout.Token).ConfigureAwait(false);
            return new((int)response.StatusCode, await response.Content.ReadAsByteArrayAsync(timeout.Token).ConfigureAwait(false), "");
        }
        catch (Exception e) when (
            NetworkErrors.IsNetworkError(e) || e is IOException or UriFormatException or InvalidOperationException or NotSupportedException)
        {
            // The last three mean an invalid address.
            return new(0, [], e.GetBaseException().Message, e is HttpRequestException { HttpRequestError: HttpRequestError.SecureConnectionError });
        }
    }
}
