namespace Client.Net;

/// <summary>The server in use, under a name that scripts know. See <see cref="ServerAddress"/>.</summary>
public sealed class NetConfig
{
    /// <summary>The web server's address, without a trailing slash; empty while there is none, and the game is offline.</summary>
    public static string GateWayWWW_IP { get => ServerAddress.Web; set => ServerAddress.Web = value; }
}
