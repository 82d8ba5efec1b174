using System.Globalization;
using Client.Data;

namespace Client.Sdk;

/// <summary>Adverts for scripts: which networks are asked for each place in the game, in which order, and what comes of it.</summary>
public static class ADMgr
{
    private const int MostPositions = 100;
    private const int LeastInterval = 120;

    /// <summary>Real seconds after a reward.</summary>
    private const float Rest = 2;
    private const float FirstLoad = 5;

    private static readonly Dictionary<int, List<int>> s_positions = [];
    private static readonly List<AdNetwork> s_networks = [];
    private static AdNetwork? s_shown;
    private static int s_interval = LeastInterval;
    private static bool s_hasInit;

    public static bool IntelligentLoad { get; set; }

    /// <summary>Seconds between two loads of what is missing.</summary>
    public static int IntelligentInterval
    {
        get => s_interval;
        set => s_interval = Math.Max(value, LeastInterval);
    }

    public static string DEFAULT_USER => string.IsNullOrEmpty(StaticData.uuid) ? "user123" : StaticData.uuid;

    /// <summary>How many places there are, a stroke, and the networks that all of them ask, the best first: <c>2|5,8</c>.</summary>
    public static bool InitConfig(string? config)
    {
        var parts = (config ?? "").Split('|');
        if (parts.Length != 2 || !int.TryParse(parts[0], CultureInfo.InvariantCulture, out var count) || count > MostPositions)
        {
            return false;
        }
        var networks = parts[1].Split(',').Select(static part => int.TryParse(part, CultureInfo.InvariantCulture, out var type) ? type : -1)
            .Where(static type => type >= 0).ToArray();
        for (var position = 1; position <= count; position++)
        {
            s_positions[position] = [.. s_positions.GetValueOrDefault(position, []).Union(networks)];
        }
        return true;
    }

    public static void InitSDK()
    {
        if (s_hasInit || s_positions.Count == 0)
        {
            return;
        }
        s_hasInit = true;
        s_networks.AddRange(s_positions.Values.SelectMany(static types => types).Distinct()
            .Where(static type => type < AdNetworkKind.All.Length).Select(static type => new AdNetwork(AdNetworkKind.All[type])));
        TarskSDKEngine.OnCallFunctionComplete += OnAnswer;
        new GameObject("ADMgrListener").AddComponent<AdRewards>();
        Core.Timers.ins.SetTimeout(FirstLoad, static () => ADLoad(-1));
    }

    public static bool IsConfigAD() => s_networks.Count > 0;

    /// <summary>-1 for all places.</summary>
    public static void ADLoad(int pos)
    {
        var wanted = pos == -1 ? s_networks : At(pos).Take(1);
        foreach (var network in wanted.Where(static network => !network.HasCached))
        {
            network.Load(DEFAULT_USER);
        }
    }

    public static bool HasCached() => HasCached((int)EADStyle.RewardVideo);

    /// <param name="adType">A style, not a network.</param>
    public static bool HasCached(int adType) => s_networks.Exists(network => (int)network.Style == adType && network.HasCached);

    public static void ADShow(int pos) => ADShowFullScreen(pos, (int)EADStyle.RewardVideo);

    /// <summary>Tries at once, and again when an advert has come, or a second later; only then the scripts hear that there is none.</summary>
    public static void ADShowFullScreen(int pos, int adStyle)
    {
        var networks = At(pos).Where(network => (int)network.Style == adStyle).ToArray();
        if (Time.realtimeSinceStartup - AdRewards.LastSendTime < Rest || !s_hasInit || !s_positions.ContainsKey(pos) || s_shown is { IsShowing: true })
        {
            return;
        }
        AdRewards.TryLater(null);
        if (!TryShow(networks, false))
        {
            AdRewards.TryLater(_ => TryShow(networks, adStyle is (int)EADStyle.RewardVideo or (int)EADStyle.Banner));
        }
    }

    /// <summary>For a new start with other places.</summary>
    internal static void Clear()
    {
        TarskSDKEngine.OnCallFunctionComplete -= OnAnswer;
        s_positions.Clear();
        s_networks.Clear();
        AdRewards.Clear();
        (s_shown, s_hasInit) = (null, false);
    }

    private static IEnumerable<AdNetwork> At(int pos) =>
        s_positions.GetValueOrDefault(pos, []).Select(static type => s_networks.Find(network => network.Type == type)).OfType<AdNetwork>();

    private static bool TryShow(AdNetwork[] networks, bool tells)
    {
        if (Array.Find(networks, static network => network.Show()) is { } shown)
        {
            s_shown = shown;
            return true;
        }
        var isLoading = Array.Exists(networks, static network => network.IsLoading);
        if (tells)
        {
            AdRewards.Tell("ADVIDEO_SHOW_FAIL", isLoading ? "1" : "0");
        }
        if (!isLoading)
        {
            ADLoad(-1);
        }
        return false;
    }

    /// <summary>Answers go to the one network that they can be meant for: that which shows or showed, or the first that loads.</summary>
    private static void OnAnswer(int code, string json)
    {
        if (!json.Contains("TarskAds", StringComparison.Ordinal) || SdkJson.Read<FunctionAnswer>(json) is not { type: "TarskAds", msg: { } msg })
        {
            s_networks.Find(static network => network.IsChannel)?.HearCode(code);
            return;
        }
        var style = StyleOf(msg.actionDesc);
        var isOfShow = msg.action is 2 or 3 or 4;
        s_networks.Find(network => !network.IsChannel && (isOfShow ? network == s_shown : network.IsLoading) && (style is null || style == $"{(int)network.Style}"))?.Hear(msg.action);
    }

    /// <summary>The number of a style, by itself or in a record; null when none is named.</summary>
    private static string? StyleOf(string? text) => text is "0" or "1" or "2" or "3" ? text
        : text?.StartsWith('{') == true ? SdkJson.Read<ActionDesc>(text)?.adType : null;

    private sealed record ActionDesc(string? adType);
}
