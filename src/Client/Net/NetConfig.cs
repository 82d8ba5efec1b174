namespace Client.Net;

/// <summary>By this name scripts know the server in use. See <see cref="ServerAddress"/>.</summary>
public sealed class NetConfig
{
    /// <summary>The web server's, without a closing slash; empty while there is none, and the game is offline.</summary>
    public static string GateWayWWW_IP { get => ServerAddress.Web; set => ServerAddress.Web = value; }
}
