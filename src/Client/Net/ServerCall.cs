using System.Net;
using System.Net.Sockets;

namespace Client.Net;

/// <summary>Connects to servers of one kind, one at a time. The callback runs on the main thread, but not for an attempt that was given up.</summary>
/// <param name="name">For the log.</param>
internal sealed class ServerCall(string name)
{
    private static readonly TimeSpan Patience = TimeSpan.FromSeconds(5);

    private int _last;

    public bool IsUnderWay { get; private set; }

    /// <param name="answered">Gets null when nobody answers.</param>
    public void Begin(IPAddress address, int port, Action<Socket?> answered)
    {
        var call = ++_last;
        IsUnderWay = true;
        _ = Task.Run(async () =>
        {
            Socket? socket = null;
            try
            {
                socket = await FramedSocket.Connect(new IPEndPoint(address, port), Patience).ConfigureAwait(false);
            }
            catch (Exception e)
            {
                // All exceptions: an invalid port is the same as one that doesn't answer.
                Debug.Log($"Can't connect to the {name} server: {e.Message}");
            }
            MainThread.ins?.Post(() =>
            {
                if (call != _last)
                {
                    socket?.Dispose();
                    return;
                }
                IsUnderWay = false;
                answered(socket);
            });
        });
    }

    public void GiveUp() => (_last, IsUnderWay) = (_last + 1, false);
}
