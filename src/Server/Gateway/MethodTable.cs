using System.Text;
using Google.Protobuf;

namespace Server;

/// <summary>The methods that clients can call. A method's name is "service.method".</summary>
internal sealed class MethodTable(AccountStore accounts)
{
    private const int MaxJsonLength = 16 * 1024;

    private readonly Dictionary<string, Method> _byName = [];

    /// <summary>
    /// <see cref="Prepare"/> turns a request's body into the handler, which runs under the gateway's lock. Uploads are parsed before that, since they take
    /// a while; the handlers of all other methods parse their short bodies themselves.
    /// </summary>
    private sealed record Method(bool NeedsLogin, Func<GatewayConnection, Protocol, Func<string>> Prepare);

    /// <summary>Adds a method that takes and returns JSON records. A body that can't be parsed is answered with an error.</summary>
    public void AddJson<T>(string name, Func<GatewayConnection, T, object> handler, bool needsLogin = true) where T : class =>
        _byName.Add(name, new(needsLogin, (connection, body) => () => GatewayJson.Write(
            Encoding.UTF8.GetByteCount(body.Json) <= MaxJsonLength && GatewayJson.Read<T>(body.Json) is { } record ? handler(connection, record)
                : new ErrorResponse("body"))));

    /// <summary>
    /// Adds a method that takes and returns "key:value," texts, which <see cref="Wire.Json"/> parses despite its name. The client's C# code uses them, its
    /// scripts use JSON.
    /// </summary>
    public void AddKeyValueText(string name, Func<GatewayConnection, HashTable, string> handler, bool needsLogin = true) =>
        _byName.Add(
            name, new(needsLogin, (connection, body) => () => handler(connection, Wire.Json.Decode(body.Json.Length <= MaxJsonLength ? body.Json : ""))));

    /// <param name="read">Validates the whole map, which takes a while. Null for an invalid one.</param>
    public void AddUpload<T>(string name, Func<GatewayConnection, MapUpload, T?> read, Func<GatewayConnection, T, string> handler) where T : class =>
        _byName.Add(name, new(true, (connection, body) =>
        {
            try
            {
                var map = connection.Uuid == 0 ? null : read(connection, MapUpload.Parser.ParseFrom(body.Pb));
                return () => map is null ? KeyValueResponses.Failed : handler(connection, map);
            }
            catch (InvalidProtocolBufferException)
            {
                return static () => KeyValueResponses.Failed;
            }
        }));

    /// <summary>Returns a function that handles the request. It always returns a response: without one, clients wait for ten seconds.</summary>
    public Func<string> PrepareRequest(GatewayConnection connection, string name, Protocol body)
    {
        var isKeyValueText = !body.Json.StartsWith('{');
        if (!_byName.TryGetValue(name, out var method))
        {
            return () => Refuse("unknown");
        }
        var handler = method.Prepare(connection, body);
        return () =>
        {
            // Without a slot, nobody has logged in on this connection, or the account has logged in on another one since.
            if (method.NeedsLogin && (connection.LoginSlot is null || !accounts.Exists(connection.Uuid)))
            {
                if (connection.LoginSlot is not null)
                {
                    connection.Socket.Close("account removed");
                }
                return Refuse("login");
            }
            return handler();
        };

        string Refuse(string reason) => isKeyValueText ? KeyValueResponses.Failed : GatewayJson.Write(new ErrorResponse(reason));
    }
}

/// <summary>The reason why a request is refused, as one word for the scripts.</summary>
internal sealed record ErrorResponse(string Error);

/// <summary>The body of a request or response without values.</summary>
internal sealed record Nothing;

/// <summary>Responses in the form of "key:value," texts.</summary>
internal static class KeyValueResponses
{
    public const string Ok = "ret:ok,";
    public const string Failed = "ret:no,";

    /// <summary>The player has used up their quota.</summary>
    public const string QuotaExceeded = "ret:no,why:full,";

    public static string FromResult(bool isDone) => isDone ? Ok : Failed;
}
