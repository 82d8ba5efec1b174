using System.Collections;
using Client.Core;
using Client.Data;
using Client.Maps;
using Client.Sdk;

namespace Client.Net;

/// <summary>Maintains the client's connection to the gateway, once it was requested.</summary>
public sealed class GatewayServer : SceneSingleton<GatewayServer>
{
    /// <summary>Failed attempts until the player gets a message, not a limit: more follow in the background. If no gateway is known, one is enough.</summary>
    private const int MAX_AUTO_RETRY_TIMES = 2;
    private const float TimeoutCheckInterval = 1;

    /// <summary>Seconds until a connection counts as a success. A gateway that closes it sooner is full, and would do so again.</summary>
    private const float MinConnectionTime = 1;

    private Coroutine? _connectionLoop;
    private double _lastTimeoutCheck;

    /// <summary>Stops all attempts to connect, until the game restarts or a script allows them again. The player was told why.</summary>
    [NotCloned]
    public bool Disable
    {
        get;
        set
        {
            field = value;
            if (value && _connectionLoop is { isDone: false } loop)
            {
                // Ends the running attempt, even while it is waiting for a response.
                loop.Stop();
                Base.Events.ins.FireLua("ui", "hide_wait");
            }
        }
    }

    private bool ShouldConnect => !Disable && !HomeScreens.IsInStartScene && ServerAddress.HasServer;

    /// <summary>Connects at once, unless there is a connection or none is possible now.</summary>
    public void CheckStatus()
    {
        if (ShouldConnect && !RpcClient.ins.IsConnected())
        {
            _connectionLoop?.Stop();
            _connectionLoop = StartCoroutine(MaintainConnection());
        }
    }

    public void OnCheckVersionResult(CheckResult result)
    {
        Base.Events.ins.FireLua("ui", "hide_wait");
        // Only a forced update disconnects. Others are downloaded while online, and players who can't get them stay online, too.
        if (result == CheckResult.NeedForceUpdate && !Disable)
        {
            RpcClient.ins.Disconnect(true);
        }
    }

    protected override void Start()
    {
        _lastTimeoutCheck = Time.realtimeSinceStartup;
        IMapServer.Live = new GatewayMaps();
    }

    protected override void Update()
    {
        RpcClient.ins.SendQueued(Time.unscaledDeltaTime);
        var passed = (float)(Time.realtimeSinceStartup - _lastTimeoutCheck);
        if (passed > TimeoutCheckInterval)
        {
            _lastTimeoutCheck += passed;
            RpcClient.ins.UpdateTimeOut(passed);
            GuestKeys.Save();
        }
    }

    /// <param name="failures">Those at a friend's server that doesn't respond aren't counted, so that the game soon notices when it is back.</param>
    private static float GetRetryDelay(int failures) => failures switch
    {
        0 => 2,
        <= 3 => Random.Range(1f, 5f),
        <= 10 => Random.Range(10f, 30f),
        _ => Random.Range(60f, 300f),
    };

    private IEnumerator MaintainConnection()
    {
        if (Patcher.__BASE_VERSION__.Length < 2)
        {
            // A damaged installation: no server can tell which update it needs.
            Debug.LogError("fatal error of GtaewayServer _base_version ");
            yield return new WaitForSecondsRealtime(2);
            Application.Quit();
            yield break;
        }
        var (failures, isSilent) = (0, false);
        while (ShouldConnect)
        {
            FireUiEvent("wait");
            yield return ServerAddress.FindServer();
            Patcher.ins!.CheckVersion(true);
            yield return new WaitWhile(() => Patcher.ins.IsChecking);
            var checkResult = StaticData.ClientVersionHotUpdateStatus;
            if (checkResult == CheckResult.NeedForceUpdate)
            {
                yield break;
            }

            FireUiEvent("wait");
            ServerList? servers = null;
            if (checkResult != CheckResult.Unknown)
            {
                var request = WebRequest.Get($"{ServerAddress.Web}/{Patcher.__BASE_VERSION__}/serverlist_{DevConfig._DownloadSourcesLua}.json");
                yield return request;
                servers = ServerList.Parse(request.text);
            }
            if (servers is { status: not ServerList.Ok })
            {
                OnRefused(servers);
                yield break;
            }

            var gateways = servers?.ParseAddresses() ?? [];
            if (gateways.Count > 0)
            {
                var (ip, port) = gateways[Random.Range(0, gateways.Count)];
                ServerAddress.OnConnecting();
                RpcClient.ins.Connect(ip, port);
                yield return new WaitWhile(() => RpcClient.ins.IsConnecting);
            }
            FireUiEvent("hide_wait");
            if (RpcClient.ins.IsConnected())
            {
                var connectedAt = Time.realtimeSinceStartup;
                yield return new WaitWhile(RpcClient.ins.IsConnected);
                if (Time.realtimeSinceStartup - connectedAt > MinConnectionTime)
                {
                    (failures, isSilent) = (0, false);
                    continue;
                }
            }

            failures = checkResult == CheckResult.Unknown && !ServerAddress.UsesLocalServer ? 0 : failures + 1;
            if (!isSilent && (gateways.Count == 0 || failures >= MAX_AUTO_RETRY_TIMES))
            {
                isSilent = true;
                Base.Events.ins.FireLua("Net", "GATEWAY_NET_ERROR");
            }
            yield return new WaitForSecondsRealtime(GetRetryDelay(failures));
        }

        // Retries in the background show no dialogs, since the player keeps playing meanwhile.
        void FireUiEvent(string eventName)
        {
            if (!isSilent)
            {
                Base.Events.ins.FireLua("ui", eventName);
            }
        }
    }

    private void OnRefused(ServerList servers)
    {
        Disable = true;
        if (servers.status == ServerList.Unavailable)
        {
            Base.Events.ins.FireLua("Net", "GATEWAY_UNABLE", servers.msg is { Length: > 2 } reason ? reason : null);
        }
        else
        {
            Base.Events.ins.FireLua("Net", "GATEWAY_VERSION_OUT", servers.url?.StartsWith("http:", StringComparison.Ordinal) == true ? servers.url : null);
        }
    }
}
