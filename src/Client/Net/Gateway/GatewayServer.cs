using System.Collections;
using Client.Core;
using Client.Data;
using Client.Maps;
using Client.Sdk;

namespace Client.Net;

/// <summary>Finds the gateway and keeps the link to it, with longer and longer pauses while nobody answers.</summary>
public sealed class GatewayServer : SceneSingleton<GatewayServer>
{
    private const int MAX_AUTO_RETRY_TIMES = 2;
    private const int UsesOfList = 3;
    private const float TimeOutInterval = 1;

    /// <summary>Between two looks whether a server is back, and until a silent one counts as away.</summary>
    private const float TimeBetweenLooks = 2;

    /// <summary>Where there is nothing to look at.</summary>
    private const float TimeBetweenSearches = 30;

    private Coroutine? _check;
    private Coroutine? _search;
    private Coroutine? _lookout;
    private int _retryTimes;
    private int _failures;
    private string? _list;
    private int _listUses;
    private float _lastTick;
    private string? _closed;

    /// <summary>The player was told why, and it stays so until the next restart, or until they name another server.</summary>
    [NotCopied]
    public bool Disable
    {
        get => _closed == ServerAddress.Chosen;
        set => _closed = value ? ServerAddress.Chosen : null;
    }

    /// <summary>Sees to it that there is a link.</summary>
    public void CheckStatus()
    {
        if (Disable || HomeScenes.IsStart || !ServerAddress.IsKnown || Patcher.ins == null || RpcClient.ins.IsConnected() || _search is { isDone: false })
        {
            return;
        }
        _check?.Stop();
        Base.Events.ins.FireLua("ui", "wait");
        _search = StartCoroutine(FindServer());
    }

    public void ResetTryTimes() => _retryTimes = 0;

    public void OnCheckVersionResult(CheckResult result)
    {
        HideWait();
        if (Disable)
        {
            return;
        }
        // New files come while one is online, and whoever can't use them stays so too.
        if (result == CheckResult.NeedForceUpdate)
        {
            RpcClient.ins.Disconnect(true);
        }
        else if (!HomeScenes.IsStart && !RpcClient.ins.IsConnected())
        {
            if (result == CheckResult.Unknown)
            {
                GiveUp();
                return;
            }
            _check?.Stop();
            _check = StartCoroutine(Check());
        }
    }

    internal void OnServerConnected()
    {
        (_retryTimes, _failures) = (0, 0);
        HideWait();
    }

    internal void OnServerConnectFaild()
    {
        // It may have moved.
        _list = null;
        HideWait();
        CheckStatus();
    }

    internal void OnServerDisconnected() => CheckStatus();

    protected override void Start()
    {
        _lastTick = Time.realtimeSinceStartup;
        IMapServer.Live = new GatewayMaps();
    }

    protected override void Update()
    {
        var passed = Time.realtimeSinceStartup - _lastTick;
        if (passed > TimeOutInterval)
        {
            _lastTick += passed;
            RpcClient.ins.UpdateTimeOut(passed);
            GuestKeys.Save();
        }
    }

    private static void HideWait() => Base.Events.ins.FireLua("ui", "hide_wait");

    private static void Tell(string name, params object?[] args) => Base.Events.ins.FireLua("Net", name, args);

    private static float Pause(int failures) => failures switch
    {
        0 => 0,
        <= 3 => Random.Range(1f, 5f),
        <= 10 => Random.Range(10f, 30f),
        _ => Random.Range(60f, 300f),
    };

    private IEnumerator FindServer()
    {
        var before = NetConfig.GateWayWWW_IP;
        yield return ServerAddress.Find();
        if (before != NetConfig.GateWayWWW_IP)
        {
            _list = null;
        }
        Patcher.ins?.CheckVersion(true);
    }

    private IEnumerator Check()
    {
        Base.Events.ins.FireLua("ui", "wait");
        if (Patcher.__BASE_VERSION__.Length < 2)
        {
            // A damaged installation: no server can tell what suits it.
            Debug.LogError("fatal error of GtaewayServer _base_version ");
            yield return new WaitForSecondsRealtime(2);
            Application.Quit();
            yield break;
        }
        if (Pause(_failures) is > 0 and var pause)
        {
            yield return new WaitForSecondsRealtime(pause);
        }
        _retryTimes++;
        _listUses++;
        _failures++;
        if (_retryTimes > MAX_AUTO_RETRY_TIMES)
        {
            GiveUp();
            yield break;
        }
        if (_list is null || _listUses >= UsesOfList)
        {
            var request = WebRequest.Get($"{NetConfig.GateWayWWW_IP}/{Patcher.__BASE_VERSION__}/serverlist_{DevConfig._DownloadSourcesLua}.json");
            yield return request;
            (_list, _listUses) = (request.text, 0);
        }
        if (ServerList.Parse(_list) is not { } servers)
        {
            yield return new WaitForSecondsRealtime(Random.Range(0.1f, 2f));
            _list = null;
            _check = null;
            CheckStatus();
            yield break;
        }
        if (servers.status == ServerList.Ok)
        {
            var addresses = servers.Addresses();
            if (addresses.Count == 0)
            {
                GiveUp();
                yield break;
            }
            var (ip, port) = addresses[Random.Range(0, addresses.Count)];
            ServerAddress.SetReached();
            RpcClient.ins.Connect(ip, port);
            yield break;
        }
        HideWait();
        Disable = true;
        if (servers.status == ServerList.Unable)
        {
            Tell("GATEWAY_UNABLE", servers.msg is { Length: > 2 } why ? why : null);
        }
        else
        {
            Tell("GATEWAY_VERSION_OUT", servers.url?.StartsWith("http:", StringComparison.Ordinal) == true ? servers.url : null);
        }
    }

    private void GiveUp()
    {
        HideWait();
        Tell("GATEWAY_NET_ERROR");
        if (_lookout is not { isDone: false })
        {
            _lookout = StartCoroutine(LookOut());
        }
    }

    /// <summary>Asks quietly until a server answers again: the player goes on meanwhile, and is online soon after it is back.</summary>
    private IEnumerator LookOut()
    {
        var address = NetConfig.GateWayWWW_IP;
        var left = TimeBetweenSearches;
        while (left > 0 && !RpcClient.ins.IsConnected() && address == NetConfig.GateWayWWW_IP)
        {
            yield return new WaitForSecondsRealtime(TimeBetweenLooks);
            left -= ServerAddress.IsOwn ? TimeBetweenLooks : 0;
            var request = WebRequest.Get(address + "/hello", TimeBetweenLooks);
            yield return request;
            if (request.isOk)
            {
                _failures = 0;
                break;
            }
        }
        _lookout = null;
        ResetTryTimes();
        CheckStatus();
    }
}
