using Google.Protobuf;

namespace Client.Net;

/// <summary>Something of the game's own code that the server may ask. It is found by its class's name; names that begin with an l are the scripts'.</summary>
public abstract class RpcService
{
    private readonly Dictionary<string, Func<RpcQuestion, object?>> _methods = [];

    public string GetServiceName() => GetType().Name;

    /// <summary>What a handler gives back travels as the answer: a text, a message, or nothing for no answer.</summary>
    protected void Answer(string method, Func<RpcQuestion, object?> handler) => _methods.Add(method, handler);

    /// <summary>Null when there is nothing to answer.</summary>
    internal Protocol? Invoke(string method, Protocol body)
    {
        if (!_methods.TryGetValue(method, out var handler))
        {
            Debug.LogError("Unknown method " + method);
            return null;
        }
        return handler(new RpcQuestion(body)) switch
        {
            string text => new Protocol { Type = 1, Json = text },
            IMessage message => new Protocol { Type = 2, Pb = message.ToByteString() },
            _ => null,
        };
    }
}

/// <summary>What the server asks a service.</summary>
public sealed record RpcQuestion(Protocol protocol);
