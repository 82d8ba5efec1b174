using Client.Core;
using Google.Protobuf;

namespace Client.Net;

/// <summary>A request that waits for its response.</summary>
public sealed class ClientRpcWrapper(string service, string method, Protocol body, Action<RpcRespone>? cb)
{
    private const float Timeout = 10;
    private const uint MaxId = 0xFFFFFF;

    private static uint s_lastId = 1;

    private Action<RpcRespone>? _callback = cb;

    public uint id { get; } = NextId();

    /// <summary>Seconds until it times out. They are counted from when it is sent.</summary>
    public float time { get; set; } = float.PositiveInfinity;

    /// <summary>When it was sent, in milliseconds.</summary>
    public long ts { get; private set; }

    internal RpcPackage CreatePackage()
    {
        (time, ts) = (Timeout, Utils.GetTimestampMiliseconds());
        return new() { Request = new() { Id = id, Service = service, Method = method, Content = body.ToByteString() } };
    }

    /// <summary>Calls the callback, unless it has been called before, and records how long the response took.</summary>
    public void InVoke(RpcRespone resp)
    {
        var callback = _callback;
        _callback = null;
        try
        {
            callback?.Invoke(resp);
        }
        catch (Exception e)
        {
            Debug.LogException(e);
            return;
        }
        if (!resp.timeout)
        {
            // By now, timesend is how long the response took.
            AverageTimeSpan.Enquene(resp.timesend);
        }
    }

    private static uint NextId() => s_lastId = s_lastId >= MaxId ? 1 : s_lastId + 1;
}
