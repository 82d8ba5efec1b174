using System.Net;
using System.Net.Sockets;

namespace Client.Net;

/// <summary>Connects to servers of one kind, one at a time. The callback runs on the main thread, but not for a canceled attempt.</summary>
/// <param name="name">For the log.</param>
internal sealed class Connector(string name)
{
    private static readonly TimeSpan s_connectTimeout = TimeSpan.FromSeconds(5);

    private int _currentAttempt;

    public bool IsConnecting { get; private set; }

    /// <param name="onFinished">Gets null if the connection fails.</param>
    public void Start(IPAddress address, int port, Action<Socket?> onFinished)
    {
        var attempt = ++_currentAttempt;
        IsConnecting = true;
        _ = Task.Run(async () =>
        {
            Socket? socket = null;
            try
            {
                socket = await FramedSocket.Connect(new IPEndPoint(address, port), s_connectTimeout).ConfigureAwait(false);
            }
            catch (Exception e)
            {
                // Catches all exceptions, since an invalid port is treated like one that doesn't respond.
                Debug.Log($"Can't connect to the {name} server: {e.Message}");
            }
            MainThread.ins?.Post(() =>
            {
                if (attempt != _currentAttempt)
                {
                    socket?.Dispose();
                    return;
                }
                IsConnecting = false;
                onFinished(socket);
            });
        });
    }

    public void Cancel() => (_currentAttempt, IsConnecting) = (_currentAttempt + 1, false);
}
