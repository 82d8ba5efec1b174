using System.Collections.Concurrent;
using System.Net;
using System.Security.Cryptography;
using System.Text;
using System.Text.Json;
using Google.Protobuf;

namespace Server.Tests;

/// <summary>A client of the gateway that can send anything.</summary>
internal sealed class GatewayGuest : IDisposable
{
    /// <summary>The gateway's own address, as it sees it.</summary>
    private const string Seen = "127.0.0.1";

    private static readonly TimeSpan Patience = TimeSpan.FromSeconds(60);

    private readonly RpcFrames _frames = RpcFrames.ForClient();
    private readonly FramedSocket _socket;
    private readonly BlockingCollection<RpcResponse> _answers = [];
    private readonly BlockingCollection<RpcRequest> _news = [];
    private uint _id = 1;

    public GatewayGuest(IPEndPoint gateway)
    {
        _socket = new FramedSocket(FramedSocket.Connect(gateway, Patience).GetAwaiter().GetResult(), _frames, 4 << 20);
        _socket.Received += (_, payload) =>
        {
            var package = RpcPackage.Parser.ParseFrom(payload.Span);
            if (package.Response is { } response)
            {
                _answers.Add(response);
            }
            else
            {
                _news.Add(package.Request);
            }
        };
        _socket.Closed += (_, _) => _answers.CompleteAdding();
        _socket.Start();
    }

    public long Uuid { get; private set; }

    public bool IsConnected => _socket.IsConnected;

    /// <summary>Logs in and returns the gateway's answer.</summary>
    /// <param name="name">The same name stands for the same player.</param>
    public string Login(string name, string route = Seen, string? said = null, byte[]? secret = null)
    {
        var text = TryToken(WriteToken(name, route, said, secret))!;
        using var answer = JsonDocument.Parse(text);
        Uuid = answer.RootElement.GetProperty("uuid").GetInt64();
        _frames.SetSendKey(answer.RootElement.GetProperty("trust").GetString()!);
        return text;
    }

    /// <summary>Tries to log in and returns the gateway's answer.</summary>
    public string? TryLogin(string name) => TryToken(WriteToken(name, Seen));

    public string? TryToken(string token) =>
        Ask("player", "login", new Protocol { Type = 1, Json = $$"""{"token":"{{token}}","name":"Guest"}""" });

    /// <param name="route">The route that the token is signed for...</param>
    /// <param name="said">...and the one that the gateway is told.</param>
    public string WriteToken(string name, string route, string? said = null, byte[]? secret = null)
    {
        using var answer = JsonDocument.Parse(Ask("player", "question", new Protocol { Type = 1, Json = JsonSerializer.Serialize(new { route = said }) })!);
        return LoginToken.Write(Convert.ToHexStringLower(SHA256.HashData(Encoding.UTF8.GetBytes(name))),
            answer.RootElement.GetProperty("question").GetString()!, route, secret);
    }

    public string? Ask(string service, string method, MapUpload map) => Ask(service, method, new Protocol { Type = 2, Pb = map.ToByteString() });

    /// <summary>Null if the connection is closed instead.</summary>
    public string? Ask(string service, string method, Protocol body)
    {
        Send(new RpcPackage { Request = new() { Id = ++_id, Service = service, Method = method, Content = body.ToByteString() } }.ToByteArray());
        try
        {
            while (_answers.TryTake(out var answer, Patience))
            {
                if (answer.Id == _id)
                {
                    return Protocol.Parser.ParseFrom(answer.Content).Json;
                }
            }
        }
        catch (InvalidOperationException)
        {
            // The connection was closed between two checks.
        }
        return null;
    }

    public string? Ask(string method, string json) => Ask("room", method, new Protocol { Type = 1, Json = json });

    /// <summary>Waits for the next message that the gateway sends by itself, which must have this name.</summary>
    public string Hear(string method)
    {
        while (_news.TryTake(out var news, Patience))
        {
            if (news.Method == method)
            {
                return Protocol.Parser.ParseFrom(news.Content).Json;
            }
        }
        return "";
    }

    /// <summary>All messages that the gateway has sent by itself since the last call. An answer arrives after earlier messages.</summary>
    public IEnumerable<(string Method, string Body)> TakeNews()
    {
        while (_news.TryTake(out var news))
        {
            yield return (news.Method, Protocol.Parser.ParseFrom(news.Content).Json);
        }
    }

    public void Send(byte[] package) => _socket.Send(package);

    public void Dispose() => _socket.Dispose();
}
