using System.Collections;
using Client.Core;
using Client.Data;
using Client.Maps;
using Client.Sdk;

namespace Client.Net;

/// <summary>Keeps up the connection to the gateway, once somebody has needed it.</summary>
public sealed class GatewayServer : SceneSingleton<GatewayServer>
{
    /// <summary>Failed attempts until the player gets a message.</summary>
    private const int MAX_AUTO_RETRY_TIMES = 2;
    private const float TimeOutInterval = 1;

    /// <summary>In seconds. A gateway that closes the connection sooner is full, and would do so again at once.</summary>
    private const float ShortestLink = 1;

    private Coroutine? _road;
    private double _lastTick;

    /// <summary>No more attempts until the next restart, or until the player enters another server. They were told why.</summary>
    [NotCopied]
    public bool Disable
    {
        get;
        set
        {
            field = value;
            if (value && _road is { isDone: false } road)
            {
                // Even if it is waiting for an answer.
                road.Stop();
                Base.Events.ins.FireLua("ui", "hide_wait");
            }
        }
    }

    private bool IsWanted => !Disable && !HomeScenes.IsStart && ServerAddress.IsKnown;

    /// <summary>Connects at once, unless there is a connection.</summary>
    public void CheckStatus()
    {
        if (IsWanted && !RpcClient.ins.IsConnected())
        {
            _road?.Stop();
            _road = StartCoroutine(KeepLink());
        }
    }

    public void OnCheckVersionResult(CheckResult result)
    {
        Base.Events.ins.FireLua("ui", "hide_wait");
        // Updates are downloaded while online, and players who can't get them stay online, too.
        if (result == CheckResult.NeedForceUpdate && !Disable)
        {
            RpcClient.ins.Disconnect(true);
        }
    }

    protected override void Start()
    {
        _lastTick = Time.realtimeSinceStartup;
        IMapServer.Live = new GatewayMaps();
    }

    protected override void Update()
    {
        RpcClient.ins.SendWaiting(Time.unscaledDeltaTime);
        var passed = (float)(Time.realtimeSinceStartup - _lastTick);
        if (passed > TimeOutInterval)
        {
            _lastTick += passed;
            RpcClient.ins.UpdateTimeOut(passed);
            GuestKeys.Save();
        }
    }

    /// <param name="failures">Of a server that answers. One that doesn't is tried at short intervals, so that players are online soon after it is back.</param>
    private static float Pause(int failures) => failures switch
    {
        0 => 2,
        <= 3 => Random.Range(1f, 5f),
        <= 10 => Random.Range(10f, 30f),
        _ => Random.Range(60f, 300f),
    };

    private IEnumerator KeepLink()
    {
        if (Patcher.__BASE_VERSION__.Length < 2)
        {
            // A damaged installation: no server can tell which update it needs.
            Debug.LogError("fatal error of GtaewayServer _base_version ");
            yield return new WaitForSecondsRealtime(2);
            Application.Quit();
            yield break;
        }
        var (failures, isQuiet) = (0, false);
        while (IsWanted)
        {
            Tell("wait");
            yield return ServerAddress.Find();
            Patcher.ins!.CheckVersion(true);
            yield return new WaitWhile(() => Patcher.ins.IsChecking);
            var version = StaticData.ClientVersionHotUpdateStatus;
            if (version == CheckResult.NeedForceUpdate)
            {
                yield break;
            }

            Tell("wait");
            ServerList? servers = null;
            if (version != CheckResult.Unknown)
            {
                var request = WebRequest.Get($"{ServerAddress.Web}/{Patcher.__BASE_VERSION__}/serverlist_{DevConfig._DownloadSourcesLua}.json");
                yield return request;
                servers = ServerList.Parse(request.text);
            }
            if (servers is { status: not ServerList.Ok })
            {
                Refuse(servers);
                yield break;
            }

            var gateways = servers?.Addresses() ?? [];
            if (gateways.Count > 0)
            {
                var (ip, port) = gateways[Random.Range(0, gateways.Count)];
                ServerAddress.SetReached();
                RpcClient.ins.Connect(ip, port);
                yield return new WaitWhile(() => RpcClient.ins.IsConnecting);
            }
            Tell("hide_wait");
            if (RpcClient.ins.IsConnected())
            {
                var began = Time.realtimeSinceStartup;
                yield return new WaitWhile(RpcClient.ins.IsConnected);
                if (Time.realtimeSinceStartup - began > ShortestLink)
                {
                    (failures, isQuiet) = (0, false);
                    continue;
                }
            }

            failures = version == CheckResult.Unknown && !ServerAddress.IsOwn ? 0 : failures + 1;
            if (!isQuiet && (gateways.Count == 0 || failures >= MAX_AUTO_RETRY_TIMES))
            {
                isQuiet = true;
                Base.Events.ins.FireLua("Net", "GATEWAY_NET_ERROR");
            }
            yield return new WaitForSecondsRealtime(Pause(failures));
        }

        // Retries in the background show no dialogs: the player goes on meanwhile.
        void Tell(string what)
        {
            if (!isQuiet)
            {
                Base.Events.ins.FireLua("ui", what);
            }
        }
    }

    private void Refuse(ServerList servers)
    {
        Disable = true;
        if (servers.status == ServerList.Unable)
        {
            Base.Events.ins.FireLua("Net", "GATEWAY_UNABLE", servers.msg is { Length: > 2 } why ? why : null);
        }
        else
        {
            Base.Events.ins.FireLua("Net", "GATEWAY_VERSION_OUT", servers.url?.StartsWith("http:", StringComparison.Ordinal) == true ? servers.url : null);
        }
    }
}
