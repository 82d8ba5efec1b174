using System.Net;
using System.Net.Sockets;
using System.Text;
using System.Text.RegularExpressions;
using Microsoft.AspNetCore.Http;

namespace Server;

/// <summary>Answers the web requests of clients, such as those for the gateway's address, maps, news and updates.</summary>
internal sealed class WebListener : IDisposable
{
    /// <summary>The header of requests that ask this server to close, since another one needs its ports.</summary>
    public const string MakeWayHeader = "X-Make-Way";

    private const int MaxNoticeLength = 500;
    private const int StatusOpen = 1;

    private readonly List<(string Verb, Regex Path, Func<RequestContext, Task> Handler)> _handlers = [];
    private readonly WebServer _server;

    public WebListener(
        ServerOptions options, ServerQuotas quotas, Maps maps, TextFilter textFilter, VoiceMail voices, Updates updates, Action onReplacementRequested)
    {
        var files = new OperatorFiles(options.DataFolder is { } folder ? Path.Combine(folder, "www") : null);

        Get("/hello", static requestContext => requestContext.SendText(GameServer.Greeting, "application/json"));
        Get(@"/version/([\d.]+)/MAX_VERSION_\d+\.json", requestContext =>
            requestContext.SendExactJson(updates.GetVersionRecord(requestContext.GetPart(1), requestContext.BaseUrl)));
        Get(@"/version/([\d.]+)/FileVersionList\.json", requestContext =>
            requestContext.SendText(updates.GetFileList(requestContext.GetPart(1)), "application/json"));
        Get(@"/patch/patch_android/([\d.]+)/(.+)", requestContext =>
            requestContext.SendFile(updates.FindFile(requestContext.GetPart(1), requestContext.GetPart(2))));
        Get(@"/[\d.]+/serverlist_\d+\.json", requestContext => requestContext.SendJson(new
        {
            Status = StatusOpen, Msg = "", List = new[] { $"{requestContext.ServerRoute.Ip}:{options.GatewayPort}" }, Url = "",
        }));
        Get(@"/maps/map_(\d{1,18})\.json", requestContext =>
        {
            var map = long.Parse(requestContext.GetPart(1));
            return maps.GetDocument(map) is { } document
                ? requestContext.SendTextIfChanged(document, MapIds.GetETag(MapIds.GetRevisionId(map, document)), "application/json")
                : requestContext.SendText("Error: Document not found", status: StatusCodes.Status404NotFound);
        });
        Get("/cloud/([0-9a-f]{32}).json", requestContext => requestContext.SendText(maps.GetBackupDocument(requestContext.GetPart(1)), "application/json"));
        Get("/(notify_(?:login|dynamic).txt)", requestContext =>
            requestContext.SendText(files.ReadText(requestContext.GetPart(1)) is { Length: <= MaxNoticeLength } notice ? notice : null));
        Get("/((?:text|img)/.+)", requestContext => requestContext.SendFile(files.Find(requestContext.GetPart(1))));
        Get("/voice/([0-9a-f]{32})", requestContext => requestContext.SendBytes(voices.Find(requestContext.GetPart(1))));
        _handlers.Add(("POST", CreatePathPattern("/voice"), voices.HandleUpload));
        var plugin = new PluginPackage(options);
        Get("/upload/(?:prod|test)/configs/server_list.json", requestContext => requestContext.SendExactJson(new
        {
            gateway = new[] { new { ip = requestContext.ServerRoute.Ip, port = options.PluginPort } },
            tlog = new[] { new { ip = requestContext.ServerRoute.Ip, port = options.PluginLogPort } },
        }));
        Get(@"/upload/(?:prod|test)/\d+/[\d.]+/base_res/data\d+\.json", requestContext =>
            plugin.Describe(requestContext.BaseUrl) is { } package ? requestContext.SendExactJson(package) : requestContext.SendText(null));
        Get("/upload/plugin/nimbra_lua.zip", requestContext => requestContext.SendBytes(plugin.Archive));
        _handlers.Add(("POST", CreatePathPattern("/moderate"), requestContext => TextModeration.HandleRequest(requestContext, textFilter)));

        if (options.IsReplaceable)
        {
            Task MakeWay(RequestContext requestContext)
            {
                if (IsFromLocalProgram(requestContext.Context))
                {
                    Task.Run(onReplacementRequested);
                }
                return requestContext.SendText("");
            }
            _handlers.Add(("POST", CreatePathPattern("/make-way"), MakeWay));
        }

        _server = new WebServer(options, quotas, HandleRequest);
    }

    public int Port => _server.Port;

    public void Dispose() => _server.Dispose();

    /// <summary>
    /// Whether the request comes from a program on this computer, and not from a web page in the player's browser. The header keeps out pages of other sites;
    /// the check of the host name prevents DNS rebinding: a page's own domain may point to this computer after the page has loaded.
    /// </summary>
    private static bool IsFromLocalProgram(HttpContext context)
    {
        var host = context.Request.Host.Host;
        return context.Request.Headers.ContainsKey(MakeWayHeader) && IPAddress.IsLoopback(context.Connection.RemoteIpAddress!)
            && (IPAddress.TryParse(host, out _) || host.Equals("localhost", StringComparison.OrdinalIgnoreCase));
    }

    private static Regex CreatePathPattern(string path) => new($"^{path}$", RegexOptions.CultureInvariant);

    private void Get(string path, Func<RequestContext, Task> handler) => _handlers.Add(("GET", CreatePathPattern(path), handler));

    private async Task HandleRequest(HttpContext context)
    {
        var path = context.Request.Path.Value ?? "";
        foreach (var (verb, pattern, handler) in _handlers)
        {
            if (context.Request.Method == verb && pattern.Match(path) is { Success: true } match)
            {
                await handler(new RequestContext(context, match.Groups, Port)).ConfigureAwait(false);
                return;
            }
        }
        // Without a body, since the game would show the text as a notice.
        context.Response.StatusCode = StatusCodes.Status404NotFound;
        context.Response.ContentLength = 0;
    }
}

/// <summary>One request with the parts of its path.</summary>
internal sealed record RequestContext(HttpContext Context, GroupCollection Parts, int Port)
{
    /// <summary>How the client reaches this server, for addresses in responses. The game reports it; otherwise it follows from the connection.</summary>
    public ServerRoute ServerRoute => field ??= ServerRoute.Parse(Context.Request.Headers[ServerRoute.Header]) ?? DetectRoute(Context);

    /// <summary>The beginning of all web addresses of this server, as the client reaches it.</summary>
    public string BaseUrl => ServerRoute.GetWebUrl(Port);

    public string GetPart(int number) => Parts[number].Value;

    public Task SendJson(object value) => SendText(GatewayJson.Write(value), "application/json");

    /// <summary>As JSON, with the names spelled as in the type.</summary>
    public Task SendExactJson(object value) => SendText(System.Text.Json.JsonSerializer.Serialize(value), "application/json");

    /// <summary>Sends the text unless the client already has it, according to the ETag.</summary>
    public Task SendTextIfChanged(string text, string tag, string type)
    {
        Context.Response.Headers.ETag = tag;
        if (Context.Request.Headers.IfNoneMatch != tag)
        {
            return SendText(text, type);
        }
        Context.Response.StatusCode = StatusCodes.Status304NotModified;
        return Task.CompletedTask;
    }

    /// <summary>Sends 404 without a body for null. Responses state their length: without it the game accepts no files of updates.</summary>
    public Task SendText(string? text, string type = "text/plain; charset=utf-8", int status = StatusCodes.Status200OK) =>
        SendBytes(text is null ? null : Encoding.UTF8.GetBytes(text), type, status);

    public async Task SendBytes(byte[]? bytes, string type = "application/octet-stream", int status = StatusCodes.Status200OK)
    {
        Context.Response.StatusCode = bytes is null ? StatusCodes.Status404NotFound : status;
        Context.Response.ContentType = type;
        Context.Response.ContentLength = bytes?.Length ?? 0;
        await Context.Response.Body.WriteAsync(bytes ?? []).ConfigureAwait(false);
    }

    public async Task SendFile(string? path)
    {
        if (path is null)
        {
            await SendText(null).ConfigureAwait(false);
            return;
        }
        using var file = new FileStream(path, FileMode.Open, FileAccess.Read, FileShare.Read, 1, useAsync: true);
        Context.Response.ContentType = "application/octet-stream";
        Context.Response.ContentLength = file.Length;
        await file.CopyToAsync(Context.Response.Body).ConfigureAwait(false);
    }

    private static ServerRoute DetectRoute(HttpContext context)
    {
        var (request, connection) = (context.Request, context.Connection);
        // A reverse proxy on this computer handles HTTPS.
        return request.Headers["X-Forwarded-Proto"] == "https" && IPAddress.IsLoopback(connection.RemoteIpAddress!)
            ? new(Dns.GetHostAddresses(request.Host.Host, AddressFamily.InterNetwork)[0].ToString(), $"https://{request.Host}")
            : ServerRoute.To(connection.LocalIpAddress is { } address ? new IPEndPoint(address, 0) : null);
    }
}
