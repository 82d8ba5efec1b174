using Google.Protobuf;

namespace Client.Net;

/// <summary>A service of the game that the server can call by its class's name. Services whose names begin with "l" belong to the scripts.</summary>
public abstract class RpcService
{
    private readonly Dictionary<string, Func<ServiceRequest, object?>> _methods = [];

    public string GetServiceName() => GetType().Name;

    /// <summary>Adds a method. Its handler returns the response: a text, a message, or null for none.</summary>
    protected void AddMethod(string method, Func<ServiceRequest, object?> handler) => _methods.Add(method, handler);

    /// <summary>Calls a method with the body of a request. Returns the body of the response; null for none.</summary>
    internal Protocol? Invoke(string method, Protocol body)
    {
        if (!_methods.TryGetValue(method, out var handler))
        {
            Debug.LogError("Unknown method " + method);
            return null;
        }
        return handler(new ServiceRequest(body)) switch
        {
            string text => new Protocol { Type = 1, Json = text },
            IMessage message => new Protocol { Type = 2, Pb = message.ToByteString() },
            _ => null,
        };
    }
}

/// <summary>A request of the server to a service.</summary>
/// <param name="protocol">The request's body: a text or a message.</param>
public sealed record ServiceRequest(Protocol protocol);
