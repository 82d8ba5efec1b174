using System.Collections.Concurrent;
using System.Net;
using System.Security.Cryptography;
using System.Text;
using System.Text.Json;
using Google.Protobuf;

namespace Server.Tests;

/// <summary>A client of the gateway that can send anything.</summary>
internal sealed class GatewayClient : IDisposable
{
    /// <summary>The <see cref="ServerRoute"/> that the gateway assumes if none is reported: its own address.</summary>
    private const string DefaultRoute = "127.0.0.1";

    private static readonly TimeSpan s_timeout = TimeSpan.FromSeconds(60);

    private readonly RpcFrames _frames = RpcFrames.ForClient();
    private readonly FramedSocket _socket;
    private readonly BlockingCollection<RpcResponse> _responses = [];
    private readonly BlockingCollection<RpcRequest> _pushedMessages = [];
    private uint _id = 1;

    public GatewayClient(IPEndPoint gateway)
    {
        _socket = new FramedSocket(FramedSocket.Connect(gateway, s_timeout).GetAwaiter().GetResult(), _frames, maxPendingBytes: 4 << 20);
        _socket.Received += (_, payload) =>
        {
            var package = RpcPackage.Parser.ParseFrom(payload.Span);
            if (package.Response is { } response)
            {
                _responses.Add(response);
            }
            else
            {
                _pushedMessages.Add(package.Request);
            }
        };
        _socket.Closed += (_, _) => _responses.CompleteAdding();
        _socket.Start();
    }

    public long Uuid { get; private set; }

    public bool IsConnected => _socket.IsConnected;

    /// <summary>Logs in and returns the gateway's response.</summary>
    /// <param name="name">The same name stands for the same player.</param>
    public string Login(string name, string route = DefaultRoute, string? reportedRoute = null, byte[]? localKey = null, string? fightDigest = null)
    {
        var text = TryLoginWithToken(CreateToken(name, route, reportedRoute, localKey), fightDigest)!;
        using var response = JsonDocument.Parse(text);
        Uuid = response.RootElement.GetProperty("uuid").GetInt64();
        _frames.SetSendKey(response.RootElement.GetProperty("trust").GetString()!);
        return text;
    }

    /// <summary>Tries to log in and returns the gateway's response.</summary>
    public string? TryLogin(string name) => TryLoginWithToken(CreateToken(name, DefaultRoute));

    public string? TryLoginWithToken(string token, string? fightDigest = null) =>
        SendRequest("player", "login", new Protocol { Type = 1, Json = $$"""{"token":"{{token}}","name":"Guest","fight_digest":"{{fightDigest}}"}""" });

    /// <param name="route">The <see cref="ServerRoute"/> that the token is signed for.</param>
    /// <param name="reportedRoute">The route that is reported to the gateway; null reports none.</param>
    public string CreateToken(string name, string route, string? reportedRoute = null, byte[]? localKey = null)
    {
        using var response = JsonDocument.Parse(
            SendRequest("player", "question", new Protocol { Type = 1, Json = JsonSerializer.Serialize(new { route = reportedRoute }) })!);
        return SignedChallenge.Write(Convert.ToHexStringLower(SHA256.HashData(Encoding.UTF8.GetBytes(name))),
            response.RootElement.GetProperty("question").GetString()!, route, localKey);
    }

    public string? SendRequest(string service, string method, MapUpload map) =>
        SendRequest(service, method, new Protocol { Type = 2, Pb = map.ToByteString() });

    /// <summary>Null if no response arrives, for example because the connection is closed.</summary>
    public string? SendRequest(string service, string method, Protocol body)
    {
        Send(new RpcPackage { Request = new() { Id = ++_id, Service = service, Method = method, Content = body.ToByteString() } }.ToByteArray());
        try
        {
            while (_responses.TryTake(out var response, s_timeout))
            {
                if (response.Id == _id)
                {
                    return Protocol.Parser.ParseFrom(response.Content).Json;
                }
            }
        }
        catch (InvalidOperationException)
        {
            // Treated like a missing response.
        }
        return null;
    }

    /// <summary>Sends a request about rooms and matches.</summary>
    public string? SendRequest(string method, string json) => SendRequest("room", method, new Protocol { Type = 1, Json = json });

    /// <summary>Waits for the next message with this name that the gateway sends by itself, and drops those before it. Empty if none arrives.</summary>
    public string Receive(string method)
    {
        while (_pushedMessages.TryTake(out var message, s_timeout))
        {
            if (message.Method == method)
            {
                return Protocol.Parser.ParseFrom(message.Content).Json;
            }
        }
        return "";
    }

    /// <summary>
    /// All messages that the gateway has sent by itself since the last call, except for those that <see cref="Receive"/> has taken or dropped. Once a response
    /// has arrived, so have those sent before it.
    /// </summary>
    public IEnumerable<(string Method, string Body)> TakePushedMessages()
    {
        while (_pushedMessages.TryTake(out var message))
        {
            yield return (message.Method, Protocol.Parser.ParseFrom(message.Content).Json);
        }
    }

    public void Send(byte[] package) => _socket.Send(package);

    public void Dispose() => _socket.Dispose();
}
