namespace Client.Net;

/// <summary>The one address that everything online follows from.</summary>
public sealed class NetConfig
{
    /// <summary>The web server's, without a closing slash; empty while there is none, and the game is offline.</summary>
    public static string GateWayWWW_IP = "";
}
