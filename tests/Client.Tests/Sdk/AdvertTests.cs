/*
 * Tests adverts from their configuration to the reward, with a fake library that records commands
 * and a fake script host that records the events sent to scripts. A typical test calls InitConfig,
 * InitSDK and ADShow in this order, then plays the library's part by sending responses through
 * TarskSDKListener and lets game time pass. What happened is read from the two call lists. The
 * library is static and is put back in Dispose.
 */
using Client.Sdk;
using Client.Tests.Core;

namespace Client.Tests.Sdk;

public sealed class AdvertTests : GameTestWithLongFrames
{
    private readonly IPlatformLibrary _before = IPlatformLibrary.Live;
    private readonly FakeScriptHost _scripts = new();
    private readonly FakeAdLibrary _library = new();

    /// <summary>
    /// Field initializers run before this body, so _before already holds the previous library.
    /// </summary>
    public AdvertTests() => IPlatformLibrary.Live = _library;

    public override void Dispose()
    {
        IPlatformLibrary.Live = _before;
        _scripts.Dispose();
        base.Dispose();
    }

    /// <summary>
    /// The text needs exactly two parts around one "|", and the first must be a number within a
    /// limit: 2000000000 fits an int but is refused. The list is more tolerant, as "a,,5" passes
    /// with an unreadable and an empty entry.
    /// </summary>
    [Theory]
    [InlineData("2|5,8", true)]
    [InlineData("0|4", true)]
    [InlineData("1|a,,5", true)]
    [InlineData("x|5", false)]
    [InlineData("2000000000|1", false)]
    [InlineData("|4", false)]
    [InlineData("1|2|3", false)]
    [InlineData(null, false)]
    public void AdvertConfigIsValidated(string? text, bool isValid) => Assert.Equal(isValid, ADMgr.InitConfig(text));

    /// <summary>
    /// The numbers are states of the advert: 2 opened, 3 watched to the end, 4 closed. "wait" is long enough to watch it, and "look" is a look into another
    /// window and back.
    /// </summary>
    [Theory]
    [InlineData("2 3 4", 1)]
    [InlineData("2 4 3", 1)]
    [InlineData("2 3 4 4 3", 1)]
    [InlineData("2 4", 0)]
    [InlineData("2 wait 4", 1)]
    [InlineData("2 3 wait 4 3", 1)]
    [InlineData("2 look", 0)]
    [InlineData("2 wait look 3 4", 1)]
    public void AdvertIsRewardedOnceIfWatched(string actions, int rewards)
    {
        _library.IsReady = true;
        ADMgr.InitConfig("1|7,5,8");
        ADMgr.InitSDK();
        // The fake says it is ready whatever advert it is asked about, so the false for
        // FullScreenVideo has to come from ADMgr itself.
        Assert.True(ADMgr.HasCached(-1) && !ADMgr.HasCached((int)EADStyle.FullScreenVideo));
        ADMgr.ADShow(1);
        // A second request while the first advert is starting must not reach the library, hence
        // the single call below.
        ADMgr.ADShow(1);
        Assert.Equal(["showAds type=fromBase&adType=2"], _library.Calls);
        foreach (var action in actions.Split(' '))
        {
            if (action == "wait")
            {
                // After these 22 seconds a close alone earns the reward: "2 wait 4" gives one, "2
                // 4" none.
                Game.Run(22);
            }
            else if (action == "look")
            {
                ReturnFromOtherWindow();
            }
            else
            {
                Respond(int.Parse(action));
            }
        }
        // The reward may be settled some time after the last response, since "watched" can arrive
        // after "closed", as in "2 4 3".
        Game.Run(5);
        // The number in the event is the entry of the configured list that was used, here 5 out of
        // "7,5,8".
        Assert.Equal(rewards, _scripts.Calls.Count(static call => call == "SDK.AD_SHOW_FINISH(5)"));
    }

    [Theory]
    [InlineData(true, "showAds")]
    [InlineData(false, "preloadAds")]
    public void NextAdvertDoesntWaitForClose(bool isReady, string call)
    {
        _library.IsReady = true;
        ADMgr.InitConfig("1|5");
        ADMgr.InitSDK();
        ADMgr.ADShow(1);
        // The first advert opens but never reports that it closed, and this must not block the
        // next one.
        Respond(2);
        Game.Run(5);
        // Drops the calls of the first advert, so that Assert.Single sees just what the second
        // request causes.
        _library.Calls.Clear();
        _library.IsReady = isReady;
        ADMgr.ADShow(1);
        Assert.StartsWith(call, Assert.Single(_library.Calls), StringComparison.Ordinal);
        // Long enough for a request without a loaded advert to give up. With a ready advert no
        // failure may be reported.
        Game.Run(1.5f);
        Assert.Equal(!isReady, _scripts.Calls.Exists(static call => call.StartsWith("SDK.ADVIDEO_SHOW_FAIL", StringComparison.Ordinal)));
    }

    /// <summary>The codes are the store's own: 4 opened, 5 watched to the end, 3 closed.</summary>
    [Theory]
    [InlineData("4 5 3", 1)]
    [InlineData("4 3", 0)]
    public void AppStoreAdNetworkUsesItsOwnFunctionsAndCodes(string codes, int rewards)
    {
        _library.IsReady = true;
        ADMgr.InitConfig("1|4");
        ADMgr.InitSDK();
        ADMgr.ADShow(1);
        foreach (var code in codes.Split(' '))
        {
            // This network puts the state into "code" and leaves the message empty, whereas
            // Respond sends code 0 and puts the state into the JSON.
            TarskSDKEngine.Instance.TarskSDKListener($"what=81&code={code}&msg=");
        }
        Game.Run(2);
        // The next advert is loaded after the show, even if this one was closed early. Trim
        // removes the blank that an empty argument leaves in the joined text.
        Assert.Equal(["showChannelAd", "loadChannelAd"], _library.Calls.Select(static call => call.Trim()));
        Assert.Equal(rewards, _scripts.Calls.Count(static call => call == "SDK.AD_SHOW_FINISH(4)"));
    }

    [Fact]
    public void SoundResumesIfAdvertNeverCloses()
    {
        Game.Load("range");
        var sound = Client.Presentation.Settings.ins!;
        var before = sound.soundEffect;
        _library.IsReady = true;
        ADMgr.InitConfig("1|5");
        ADMgr.InitSDK();
        ADMgr.ADShow(1);
        Respond(2);
        ReturnFromOtherWindow();
        Assert.Equal(0, sound.soundEffect);
        // Coming back right after the opening leaves the sound muted. Four seconds later the same
        // return counts as the end of the advert, although no close was reported.
        Game.Run(4);
        ReturnFromOtherWindow();
        Assert.Equal(before, sound.soundEffect);

        // If only something else mutes the sound, it stays muted.
        sound.PauseAudio();
        ReturnFromOtherWindow();
        Assert.Equal(0, sound.soundEffect);
    }

    [Fact]
    public void ShowWaitsForLoadingAdvert()
    {
        // IsReady stays false here, so the show can't start at once and depends on the responses.
        ADMgr.InitConfig("1|7,5");
        ADMgr.InitSDK();
        ADMgr.ADShow(1);
        Game.Run(1.5f);
        // The failure carries 1 here, but 0 when no networks are configured.
        Assert.Equal(["SDK.ADVIDEO_SHOW_FAIL(1)"], _scripts.Calls);

        ADMgr.ADShow(1);
        // An advert of another style than the requested one.
        Respond(0, EADStyle.Interstitial);
        // The requested one. Some libraries report that loading has stopped (6) before they report its success (0).
        Respond(6);
        Respond(0);
        Assert.StartsWith("showAds", _library.Calls[^1], StringComparison.Ordinal);
        Game.Run(2);
        // The list still holds just the failure of the first request. The second was shown in
        // time, so its waiting time must not report another one.
        Assert.Single(_scripts.Calls);
    }

    [Fact]
    public void ShowWithoutAdNetworksFails()
    {
        // The part after "|" is empty, which leaves no network to ask.
        ADMgr.InitConfig("1|");
        ADMgr.InitSDK();
        ADMgr.ADShow(1);
        Game.Run(1.5f);
        Assert.Equal(["SDK.ADVIDEO_SHOW_FAIL(0)"], _scripts.Calls);
    }

    [Fact]
    public void ExpiredAdvertIsReplaced()
    {
        ADMgr.InitConfig("1|5");
        ADMgr.InitSDK();
        ADMgr.ADLoad(1);
        Respond(0);
        // The advert was reported as loaded, but from now on the fake returns false for "showAds".
        // ADMgr has to take this as a sign to load a new one, so "preloadAds" comes last.
        _library.HasExpired = true;
        ADMgr.ADShow(1);
        Assert.StartsWith("preloadAds", _library.Calls[^1], StringComparison.Ordinal);
    }

    /// <summary>
    /// The limit for a banner lies between these two times. One that is ready after 2.5 seconds is
    /// shown, one after 3.5 seconds is dropped for good.
    /// </summary>
    [Theory]
    [InlineData(2.5f, true)]
    [InlineData(3.5f, false)]
    public void LateBannerIsNotShown(float secondsUntilReady, bool isShown)
    {
        var banner = new GameObject("Banner").AddComponent<ADBannerMgr>();
        banner.ADShowBanner(1);
        Game.Run(secondsUntilReady);
        _library.IsReady = true;
        // Gives the banner time to notice that it is ready, or to show wrongly after its limit.
        Game.Run(5);
        Assert.Equal(isShown, _library.Calls.Exists(static call => call.StartsWith("showAds", StringComparison.Ordinal)));
    }

    /// <summary>Simulates that the player was in another window and comes back.</summary>
    private static void ReturnFromOtherWindow()
    {
        Application.SetFocus(false);
        Application.SetFocus(true);
    }

    /// <summary>
    /// The state goes into the inner "action" and the style, as a number in quotes, into
    /// "actionDesc". The blank between the last two braces is needed, because with two dollar signs
    /// a double brace belongs to an interpolation and the literal would not compile.
    /// </summary>
    private static void Respond(int action, EADStyle style = EADStyle.RewardVideo) => TarskSDKEngine.Instance.TarskSDKListener(
        $$"""what=81&code=0&msg={"type":"TarskAds","msg":{"action":{{action}},"actionDesc":"{{(int)style}}"} }""");

    private sealed class FakeAdLibrary : IPlatformLibrary
    {
        public bool IsReady { get; set; }

        /// <summary>The loaded advert has expired.</summary>
        public bool HasExpired { get; set; }

        public List<string> Calls { get; } = [];

        /// <summary>
        /// Questions about readiness are answered but not recorded, so repeated polling can't
        /// disturb the exact lists in the tests. The entry point is left out, and each record
        /// starts with the function name in args[0]. Only "showAds" fails for an expired advert.
        /// </summary>
        public object? Call(string entryPoint, params object?[] args)
        {
            if (args[0] is "isAdReady")
            {
                return IsReady;
            }
            Calls.Add(string.Join(' ', args));
            return !(HasExpired && args[0] is "showAds");
        }
    }
}
