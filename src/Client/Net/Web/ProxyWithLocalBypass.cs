using System.Net;

namespace Client.Net;

/// <summary>The system's proxy, except for this machine and for IP addresses: the game's other connections don't use a proxy there either.</summary>
public sealed class ProxyWithLocalBypass : IWebProxy
{
    private readonly IWebProxy _system;

    private ProxyWithLocalBypass(IWebProxy system) => _system = system;

    public ICredentials? Credentials
    {
        get => _system.Credentials;
        set => _system.Credentials = value;
    }

    /// <summary>Makes this the default proxy of the program. Call it before the first web request.</summary>
    public static void Use()
    {
        if (HttpClient.DefaultProxy is not ProxyWithLocalBypass)
        {
            HttpClient.DefaultProxy = new ProxyWithLocalBypass(HttpClient.DefaultProxy);
        }
    }

    public Uri? GetProxy(Uri destination) => _system.GetProxy(destination);

    public bool IsBypassed(Uri host) => host.IsLoopback || IPAddress.TryParse(host.Host, out _) || _system.IsBypassed(host);
}
