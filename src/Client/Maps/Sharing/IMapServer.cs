namespace Client.Maps;

/// <summary>The server for published maps and backups. Callbacks are called at most once, with null or an empty text if there is no answer.</summary>
public interface IMapServer
{
    static IMapServer Live { get; set; } = new NoMapServer();

    /// <summary>Requests the id under which a map can be published: its existing one, or a new one.</summary>
    /// <param name="player">The id of the player's account.</param>
    /// <param name="key">The map's secret key. The server recognizes the map by a proof that the client has the key, but never receives it.</param>
    void RequestMapId(string player, string key, Action<string?> reply);

    /// <param name="method">The name of the server's method.</param>
    void Send(string method, MapUpload map, Action<string?> reply);

    /// <summary>Replies with the text at an address, empty if the download fails, and with the HTTP status, 0 without an answer.</summary>
    void Download(string url, Action<string?, int> reply);
}

/// <summary>Stands in while there is no server.</summary>
public sealed class NoMapServer : IMapServer
{
    public void RequestMapId(string player, string key, Action<string?> reply) => reply(null);

    public void Send(string method, MapUpload map, Action<string?> reply) => reply(null);

    public void Download(string url, Action<string?, int> reply) => reply(null, 0);
}
