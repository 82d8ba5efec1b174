using System.Globalization;
using Client.Data;

namespace Client.Sdk;

/// <summary>The scripts' access to the <see cref="AdManager"/>. Each placement has a list of advert networks, which are tried in order.</summary>
public static class ADMgr
{
    private const int MaxPlacements = 100;
    private const int MinInterval = 120;
    private const float FirstLoadDelay = 5;

    private static int s_interval = MinInterval;

    /// <summary>Whether missing adverts are loaded at regular intervals.</summary>
    public static bool IntelligentLoad { get; set; }

    /// <summary>Seconds between two attempts to load missing adverts.</summary>
    public static int IntelligentInterval
    {
        get => s_interval;
        set => s_interval = Math.Max(value, MinInterval);
    }

    public static string DEFAULT_USER => string.IsNullOrEmpty(StaticData.uuid) ? "user123" : StaticData.uuid;

    /// <summary>The text has the number of placements, a vertical bar, and the networks to try at all of them, the best first: <c>2|5,8</c>.</summary>
    public static bool InitConfig(string? config)
    {
        var parts = (config ?? "").Split('|');
        if (parts.Length != 2 || !int.TryParse(parts[0], CultureInfo.InvariantCulture, out var count) || count > MaxPlacements)
        {
            return false;
        }
        var networks = parts[1].Split(',').Select(static part => int.TryParse(part, CultureInfo.InvariantCulture, out var network) ? network : -1)
            .Where(static network => network >= 0).ToList();
        (AdManager.ins ?? new GameObject("Adverts").AddComponent<AdManager>()).AddNetworks(count, networks);
        return true;
    }

    public static void InitSDK()
    {
        if (AdManager.ins?.Activate() == true)
        {
            Core.Timers.ins.SetTimeout(FirstLoadDelay, static () => ADLoad(-1));
        }
    }

    public static bool IsConfigAD() => AdManager.ins is { Networks.Count: > 0 };

    /// <summary>Loads a missing advert from the first network of a placement; -1 for all networks.</summary>
    public static void ADLoad(int pos) => AdManager.ins?.Load(pos);

    public static bool HasCached() => HasCached((int)EADStyle.RewardVideo);

    /// <param name="adStyle">-1 for any style.</param>
    public static bool HasCached(int adStyle) =>
        AdManager.ins?.Networks.Any(network => (adStyle == -1 || (int)network.Style == adStyle) && network.HasCached) == true;

    public static void ADShow(int pos) => ADShowFullScreen(pos, (int)EADStyle.RewardVideo);

    public static void ADShowFullScreen(int pos, int adStyle) => AdManager.ins?.Show(pos, (EADStyle)adStyle);
}
