namespace Client.Maps;

/// <summary>The server that keeps and gives out maps. Every request is answered exactly once, with null when it has failed.</summary>
public interface IMapServer
{
    static IMapServer Live { get; set; } = new NoMapServer();

    /// <summary>Asks for an id under which a map can be published: that which it has, or a new one.</summary>
    /// <param name="key">The map's private one, by which the server knows it again without hearing it.</param>
    void RequestId(string player, string key, Action<string?> reply);

    /// <param name="method">What the server shall do with the map.</param>
    void Send(string method, MapUpload map, Action<string?> reply);

    /// <summary>The text at an address and the status of the web; 0 when nothing has come, and no text without anybody to ask.</summary>
    void Download(string url, Action<string?, int> reply);
}

/// <summary>While there is no server.</summary>
public sealed class NoMapServer : IMapServer
{
    public void RequestId(string player, string key, Action<string?> reply) => reply(null);

    public void Send(string method, MapUpload map, Action<string?> reply) => reply(null);

    public void Download(string url, Action<string?, int> reply) => reply(null, 0);
}
