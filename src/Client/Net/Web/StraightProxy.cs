using System.Net;

namespace Client.Net;

/// <summary>
/// The system's proxy, but not on the way to this machine or to one that is named by its number: the game's other links go there straight too.
/// </summary>
public sealed class StraightProxy : IWebProxy
{
    private readonly IWebProxy _system;

    private StraightProxy(IWebProxy system) => _system = system;

    public ICredentials? Credentials
    {
        get => _system.Credentials;
        set => _system.Credentials = value;
    }

    /// <summary>For all of the program, before it asks the web for the first time.</summary>
    public static void Use()
    {
        if (HttpClient.DefaultProxy is not StraightProxy)
        {
            HttpClient.DefaultProxy = new StraightProxy(HttpClient.DefaultProxy);
        }
    }

    public Uri? GetProxy(Uri destination) => _system.GetProxy(destination);

    public bool IsBypassed(Uri host) => host.IsLoopback || IPAddress.TryParse(host.Host, out _) || _system.IsBypassed(host);
}
