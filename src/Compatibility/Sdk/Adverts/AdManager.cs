using Client.Core;

namespace Client.Sdk;

/// <summary>
/// Manages adverts while the program runs: the networks, the one whose advert is shown, retries and pending rewards.
/// </summary>
internal sealed class AdManager : SceneSingleton<AdManager>, IRewardAdverts
{
    /// <summary>Real seconds between two rewards.</summary>
    private const float RewardInterval = 0.7f;

    /// <summary>Seconds until a request that found no advert is retried.</summary>
    private const float RetryDelay = 1;

    /// <summary>Real seconds without adverts after a reward.</summary>
    private const float CooldownAfterReward = 2;

    private readonly Dictionary<int, List<int>> _networksByPlacement = [];
    private readonly Queue<int> _pendingRewards = [];

    /// <summary>The request that waits for an advert: its networks, and whether scripts are notified if there is none.</summary>
    private (AdNetwork[] Networks, bool NotifiesScripts)? _retry;
    private AdNetwork? _shown;
    private double _lastAttempt;
    private double _lastReward = double.NegativeInfinity;
    private double _nextReward;
    private double _lastLoad;
    private bool _isActive;

    /// <summary>Empty until <see cref="Activate"/>.</summary>
    public IReadOnlyList<AdNetwork> Networks { get; private set; } = [];

    bool IRewardAdverts.HasCached => ADMgr.HasCached();

    private bool IsCoolingDown => Time.realtimeSinceStartup - _lastReward < CooldownAfterReward || _shown is { HasJustStarted: true };

    public static void FireEvent(string name, object value) => Base.Events.ins.FireLua("SDK", name, value);

    /// <summary>
    /// Adds networks to the placements 1 to <paramref name="count"/>, after those that a placement already has. New placements share one
    /// list: a network that is added to it later is tried at all of them.
    /// </summary>
    public void AddNetworks(int count, List<int> networks)
    {
        for (var placement = 1; placement <= count; placement++)
        {
            if (!_networksByPlacement.TryAdd(placement, networks))
            {
                var known = _networksByPlacement[placement];
                known.AddRange([.. networks.Except(known)]);
            }
        }
    }

    /// <summary>False if adverts are already active, or there are no placements.</summary>
    public bool Activate()
    {
        if (_isActive || _networksByPlacement.Count == 0)
        {
            return false;
        }
        _isActive = true;
        Networks = [.. _networksByPlacement.Values.SelectMany(static networks => networks).Distinct()
            .Where(static number => number < AdNetworkKind.All.Length).Select(number => new AdNetwork(AdNetworkKind.All[number], this))];
        TarskSDKEngine.OnCallFunctionComplete += OnResponse;
        return true;
    }

    /// <summary>Loads a missing advert from the first network of a placement, or from all networks if the placement is -1.</summary>
    public void Load(int placement)
    {
        var selected = placement == -1 ? Networks : GetNetworks(placement).Take(1);
        foreach (var network in selected.Where(static network => !network.HasCached))
        {
            network.Load(ADMgr.DEFAULT_USER);
        }
    }

    /// <summary>
    /// Tries to show an advert at once, and again when one has loaded, or a second later. Only the second attempt notifies scripts of a missing
    /// advert, if it is a reward video or a banner.
    /// </summary>
    public void Show(int placement, EADStyle style)
    {
        if (!_isActive || !_networksByPlacement.ContainsKey(placement) || IsCoolingDown)
        {
            return;
        }
        var networks = GetNetworks(placement).Where(network => network.Style == style).ToArray();
        _retry = null;
        _shown?.End();
        if (!TryShow(networks, notifiesScripts: false))
        {
            (_retry, _lastAttempt) = ((networks, style is EADStyle.RewardVideo or EADStyle.Banner), Time.realtimeSinceStartup);
        }
    }

    void IRewardAdverts.Show() => ADMgr.ADShow(1);

    /// <summary>Queues the player's reward for watching the advert of this network.</summary>
    public void QueueReward(int network)
    {
        if (_pendingRewards.Count == 0)
        {
            _nextReward = Time.realtimeSinceStartup + RewardInterval;
        }
        _pendingRewards.Enqueue(network);
    }

    /// <param name="loaded">The network that has an advert now. A request for other networks keeps waiting.</param>
    public void RetryShow(AdNetwork? loaded = null)
    {
        if (_retry is var (networks, notifiesScripts) && (loaded is null || networks.Contains(loaded)))
        {
            _retry = null;
            TryShow(networks, notifiesScripts);
        }
    }

    protected override void Awake()
    {
        base.Awake();
        DontDestroyOnLoad(gameObject);
        IRewardAdverts.Live = this;
    }

    protected override void Update()
    {
        var now = Time.realtimeSinceStartup;
        if (now - _lastAttempt > RetryDelay)
        {
            RetryShow();
        }
        if (ADMgr.IntelligentLoad && now - _lastLoad > ADMgr.IntelligentInterval)
        {
            _lastLoad = now;
            Load(-1);
        }
        if (_pendingRewards.Count > 0 && now > _nextReward)
        {
            (_lastReward, _nextReward) = (now, now + RewardInterval);
            FireEvent("AD_SHOW_FINISH", _pendingRewards.Dequeue());
        }
    }

    protected override void OnApplicationFocus(bool focused) => OnForegroundChanged(focused);

    protected override void OnApplicationPause(bool paused) => OnForegroundChanged(!paused);

    protected override void OnDestroy()
    {
        IRewardAdverts.Live = null;
        TarskSDKEngine.OnCallFunctionComplete -= OnResponse;
        base.OnDestroy();
    }

    private void OnForegroundChanged(bool isInForeground)
    {
        if (isInForeground)
        {
            _shown?.OnPlayerReturned();
        }
    }

    private IEnumerable<AdNetwork> GetNetworks(int placement) =>
        _networksByPlacement.GetValueOrDefault(placement, []).Select(number => Networks.FirstOrDefault(network => network.Number == number))
            .OfType<AdNetwork>();

    private bool TryShow(AdNetwork[] networks, bool notifiesScripts)
    {
        if (Array.Find(networks, static network => network.Show()) is { } shown)
        {
            _shown = shown;
            return true;
        }
        var isLoading = Array.Exists(networks, static network => network.IsLoading);
        if (notifiesScripts)
        {
            FireEvent("ADVIDEO_SHOW_FAIL", isLoading ? "1" : "0");
        }
        if (!isLoading)
        {
            Load(-1);
        }
        return false;
    }

    /// <summary>
    /// Responses don't name their network. When an advert was opened (2), watched to the end (3) or closed (4), they go to the network that has shown the last
    /// one; otherwise to the first that is loading. If none is loading any more, they go to the first of all: a library can report the end of loading
    /// before its result.
    /// </summary>
    private void OnResponse(int code, string json)
    {
        if (!json.Contains("TarskAds", StringComparison.Ordinal) || SdkJson.Read<FunctionResponse>(json) is not { type: "TarskAds", msg: { } msg })
        {
            Networks.FirstOrDefault(static network => network.IsAppStore)?.HandleResultCode(code);
            return;
        }
        var style = ParseStyle(msg.actionDesc);
        var candidates = Networks.Where(network => !network.IsAppStore && !network.IsPhoneOnly && (style is null || style == $"{(int)network.Style}"));
        (msg.action is 2 or 3 or 4 ? candidates.FirstOrDefault(network => network == _shown)
            : candidates.MaxBy(static network => network.IsLoading))?.OnStateChanged(msg.action);
    }

    /// <summary>The number of a style, by itself or in a JSON object; null when none is named.</summary>
    private static string? ParseStyle(string? text) => text is "0" or "1" or "2" or "3" ? text
        : text?.StartsWith('{') == true ? SdkJson.Read<ActionDesc>(text)?.adType : null;

    private sealed record ActionDesc(string? adType);
}
