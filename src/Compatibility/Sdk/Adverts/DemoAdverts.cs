/*
 * Registers three functions with the desktop platform and answers them from coroutines. Loading
 * puts an advert's type into a set, showing takes it out again, and both report their progress
 * through SendResponse. Instances have to come from AddTo, since it sets the platform that
 * responses and cleanup need.
 */
using System.Collections;
using System.Text.Json;
using EngineApi.UI;

namespace Client.Sdk;

/// <summary>Simulates an advertising network: loads an advert in a second, and shows it for three seconds.</summary>
public sealed class DemoAdverts : ScriptBehaviour
{
    private const float LoadTime = 1;
    private const int ShowTime = 3;

    private readonly HashSet<string> _loaded = [];
    private DesktopPlatform _platform = null!;

    public static void AddTo(DesktopPlatform platform)
    {
        var adverts = new GameObject(nameof(DemoAdverts)).AddComponent<DemoAdverts>();
        adverts._platform = platform;
        platform.Functions["preloadAds"] = args => adverts.StartWork(adverts.Load(args["adType"]));
        platform.Functions["isAdReady"] = args => adverts._loaded.Contains(args["adType"]);
        // Remove is true only for a loaded type, so each load allows one showing; otherwise no
        // coroutine starts and the result is false.
        platform.Functions["showAds"] = args => adverts._loaded.Remove(args["adType"]) && adverts.StartWork(adverts.Show(args["adType"]));
    }

    protected override void OnDestroy()
    {
        // The registered functions capture this component, and would otherwise still start
        // coroutines on it after its destruction.
        foreach (var name in new[] { "preloadAds", "isAdReady", "showAds" })
        {
            _platform.Functions.Remove(name);
        }
    }

    private bool StartWork(IEnumerator work)
    {
        StartCoroutine(work);
        return true;
    }

    private IEnumerator Load(string adType)
    {
        yield return new WaitForSecondsRealtime(LoadTime);
        // Comes before the response, because a handler may show the advert as soon as it hears of
        // state 0.
        _loaded.Add(adType);
        SendResponse(0, adType);
    }

    private IEnumerator Show(string adType)
    {
        SendResponse(2, adType);
        var panel = Template.Load("UI/advert.template").Instantiate();
        // The seconds that are left.
        var countdown = panel.transform.Find("Card/Left")!.GetComponent<Text>()!;
        for (var i = ShowTime; i > 0; i--)
        {
            countdown.text = $"{i}";
            yield return new WaitForSecondsRealtime(1);
        }
        // Reported before closing, so that AdNetwork already counts the advert as completed when
        // state 4 ends it and the reward is decided.
        SendResponse(3, adType);
        Destroy(panel);
        SendResponse(4, adType);
    }

    /// <param name="action">See <see cref="AdNetwork.OnStateChanged"/>.</param>
    private void SendResponse(int action, string adType) => _platform.SendResponse(SdkResponse.CallFunction, code: 0,
        JsonSerializer.Serialize(new { type = "TarskAds", msg = new { action, actionDesc = adType } }));
}
