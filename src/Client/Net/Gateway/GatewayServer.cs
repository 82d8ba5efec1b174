using System.Collections;
using Client.Core;
using Client.Data;
using Client.Maps;
using Client.Sdk;

namespace Client.Net;

/// <summary>Keeps the link to the gateway, from the first time that somebody wants it.</summary>
public sealed class GatewayServer : SceneSingleton<GatewayServer>
{
    /// <summary>After so many the player hears that there is no way in.</summary>
    private const int MAX_AUTO_RETRY_TIMES = 2;
    private const float TimeOutInterval = 1;

    /// <summary>In seconds. Whoever hangs up sooner has no place, and would do so again at once.</summary>
    private const float ShortestLink = 1;

    private Coroutine? _road;
    private double _lastTick;

    /// <summary>The player was told why, and it stays so until the next restart, or until they name another server.</summary>
    [NotCopied]
    public bool Disable
    {
        get;
        set
        {
            field = value;
            if (value && _road is { isDone: false } road)
            {
                // Whatever it waits for just now.
                road.Stop();
                Base.Events.ins.FireLua("ui", "hide_wait");
            }
        }
    }

    private bool IsWanted => !Disable && !HomeScenes.IsStart && ServerAddress.IsKnown;

    /// <summary>Sees to it that there is a link, without a pause.</summary>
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
        // New files come while one is online, and whoever can't use them stays so too.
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

    /// <param name="failures">Of a server that answers. A silent one is looked for again and again, so that players are online soon after it is back.</param>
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
            // A damaged installation: no server can tell what suits it.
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

        // The player goes on while the game looks for a lost server.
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
