using System.Net;
using System.Net.Sockets;
using System.Text;
using System.Text.RegularExpressions;
using Microsoft.AspNetCore.Http;

namespace Server;

/// <summary>The web server for clients: the gateway's address, maps, news and updates.</summary>
internal sealed class WebListener : IDisposable
{
    public const string MakeWayHeader = "X-Make-Way";

    private const int LongestNotice = 500;
    private const int Open = 1;

    private readonly List<(string Verb, Regex Path, Func<Call, Task> Answer)> _routes = [];
    private readonly WebServer _server;

    public WebListener(ServerOptions options, ServerQuotas quotas, Maps maps, PlayerTexts texts, VoiceMail voices, Updates updates, Action replaced)
    {
        var files = new OperatorFiles(options.DataFolder is { } folder ? Path.Combine(folder, "www") : null);

        Get("/hello", static call => call.Text(GameServer.Greeting, "application/json"));
        Get(@"/version/([\d.]+)/MAX_VERSION_\d+\.json", call => call.Exact(updates.RecordFor(call.Part(1), call.Base)));
        Get(@"/version/([\d.]+)/FileVersionList\.json", call => call.Text(updates.ListOf(call.Part(1)), "application/json"));
        Get(@"/patch/patch_android/([\d.]+)/(.+)", call => call.File(updates.FileOf(call.Part(1), call.Part(2))));
        Get(@"/[\d.]+/serverlist_\d+\.json", call => call.Json(new
        {
            Status = Open, Msg = "", List = new[] { $"{call.Route.Ip}:{options.GatewayPort}" }, Url = "",
        }));
        Get(@"/maps/map_(\d{1,18})\.json", call =>
        {
            var map = long.Parse(call.Part(1));
            return maps.Document(map) is { } document ? call.New(document, MapState.Tag(MapState.GetStateId(map, document)), "application/json")
                : call.Text("Error: Document not found", status: StatusCodes.Status404NotFound);
        });
        Get("/cloud/([0-9a-f]{32}).json", call => call.Text(maps.BackupDocument(call.Part(1)), "application/json"));
        Get("/(notify_(?:login|dynamic).txt)", call => call.Text(files.ReadText(call.Part(1)) is { Length: <= LongestNotice } notice ? notice : null));
        Get("/((?:text|img)/.+)", call => call.File(files.Find(call.Part(1))));
        Get("/voice/([0-9a-f]{32})", call => call.Bytes(voices.Find(call.Part(1))));
        _routes.Add(("POST", Whole("/voice"), voices.Take));
        var plugin = new PluginPackage(options);
        Get("/upload/(?:prod|test)/configs/server_list.json", call => call.Exact(new
        {
            gateway = new[] { new { ip = call.Route.Ip, port = options.PluginPort } },
            tlog = new[] { new { ip = call.Route.Ip, port = options.PluginLogPort } },
        }));
        Get(@"/upload/(?:prod|test)/\d+/[\d.]+/base_res/data\d+\.json", call => plugin.Describe(call.Base) is { } package ? call.Exact(package) : call.Text(null));
        Get("/upload/plugin/nimbra_lua.zip", call => call.Bytes(plugin.Archive));
        _routes.Add(("POST", Whole("/moderate"), call => Moderation.Answer(call, texts)));

        if (options.MakesWay)
        {
            Task MakeWay(Call call)
            {
                if (IsFromThisMachine(call.Context))
                {
                    Task.Run(replaced);
                }
                return call.Text("");
            }
            _routes.Add(("POST", Whole("/make-way"), MakeWay));
        }

        _server = new WebServer(options, quotas, Answer);
    }

    public int Port => _server.Port;

    public void Dispose() => _server.Dispose();

    /// <summary>
    /// Whether a program on this machine has sent it, and not a web page in the player's browser. The header keeps out pages of other sites; the host name
    /// keeps out those whose name was redirected to this machine after they were loaded.
    /// </summary>
    private static bool IsFromThisMachine(HttpContext context)
    {
        var host = context.Request.Host.Host;
        return context.Request.Headers.ContainsKey(MakeWayHeader) && IPAddress.IsLoopback(context.Connection.RemoteIpAddress!)
            && (IPAddress.TryParse(host, out _) || host.Equals("localhost", StringComparison.OrdinalIgnoreCase));
    }

    private static Regex Whole(string path) => new($"^{path}$", RegexOptions.CultureInvariant);

    private void Get(string path, Func<Call, Task> answer) => _routes.Add(("GET", Whole(path), answer));

    private async Task Answer(HttpContext context)
    {
        var path = context.Request.Path.Value ?? "";
        foreach (var (verb, pattern, answer) in _routes)
        {
            if (context.Request.Method == verb && pattern.Match(path) is { Success: true } match)
            {
                await answer(new Call(context, match.Groups, Port)).ConfigureAwait(false);
                return;
            }
        }
        // Without a body, since the game would show the text as a notice.
        context.Response.StatusCode = StatusCodes.Status404NotFound;
        context.Response.ContentLength = 0;
    }
}

/// <summary>One request with the parts of its path.</summary>
internal sealed record Call(HttpContext Context, GroupCollection Parts, int Port)
{
    /// <summary>How the caller reaches this server, for addresses in answers. Games report it; for others it is what can be seen from here.</summary>
    public ServerRoute Route => field ??= ServerRoute.Parse(Context.Request.Headers[ServerRoute.Header]) ?? See(Context);

    public string Base => Route.GetWebUrl(Port);

    public string Part(int number) => Parts[number].Value;

    public Task Json(object value) => Text(GatewayJson.Write(value), "application/json");

    /// <summary>As JSON, with the names spelled as in the type.</summary>
    public Task Exact(object value) => Text(System.Text.Json.JsonSerializer.Serialize(value), "application/json");

    /// <summary>Sends the text unless the caller already has it, by its ETag.</summary>
    public Task New(string text, string tag, string type)
    {
        Context.Response.Headers.ETag = tag;
        if (Context.Request.Headers.IfNoneMatch != tag)
        {
            return Text(text, type);
        }
        Context.Response.StatusCode = StatusCodes.Status304NotModified;
        return Task.CompletedTask;
    }

    /// <summary>404 without a body for null. All answers tell their length: the game takes no others.</summary>
    public Task Text(string? text, string type = "text/plain; charset=utf-8", int status = StatusCodes.Status200OK) =>
        Bytes(text is null ? null : Encoding.UTF8.GetBytes(text), type, status);

    public async Task Bytes(byte[]? bytes, string type = "application/octet-stream", int status = StatusCodes.Status200OK)
    {
        Context.Response.StatusCode = bytes is null ? StatusCodes.Status404NotFound : status;
        Context.Response.ContentType = type;
        Context.Response.ContentLength = bytes?.Length ?? 0;
        await Context.Response.Body.WriteAsync(bytes ?? []).ConfigureAwait(false);
    }

    public async Task File(string? path)
    {
        if (path is null)
        {
            await Text(null).ConfigureAwait(false);
            return;
        }
        using var file = new FileStream(path, FileMode.Open, FileAccess.Read, FileShare.Read, 1, useAsync: true);
        Context.Response.ContentType = "application/octet-stream";
        Context.Response.ContentLength = file.Length;
        await file.CopyToAsync(Context.Response.Body).ConfigureAwait(false);
    }

    private static ServerRoute See(HttpContext context)
    {
        var (request, link) = (context.Request, context.Connection);
        // A reverse proxy on this machine handles HTTPS.
        return request.Headers["X-Forwarded-Proto"] == "https" && IPAddress.IsLoopback(link.RemoteIpAddress!)
            ? new(Dns.GetHostAddresses(request.Host.Host, AddressFamily.InterNetwork)[0].ToString(), $"https://{request.Host}")
            : ServerRoute.To(link.LocalIpAddress is { } address ? new IPEndPoint(address, 0) : null);
    }
}
