/*
 * Loads, shows and hides a banner by calling the platform library's functions by name through
 * TarskSDKEngine. Showing runs as a coroutine that requests the banner, polls until it is cached
 * and then displays it. At most one such coroutine runs at a time, since showing and hiding both
 * stop the earlier one first.
 */
using System.Collections;
using Client.Core;

namespace Client.Sdk;

/// <summary>The advertising banner, in scenes that have one.</summary>
public sealed class ADBannerMgr : SceneSingleton<ADBannerMgr>
{
    private const int MostChecks = 4;

    private static readonly KeyValuePair<string, string>[] s_kind = [new("type", "fromBase"), new("adType", "0"), new("companyType", "byteDance")];
    private static readonly KeyValuePair<string, string>[] s_size = [new("width", "350"), new("height", "50")];

    public void ADPreloadBanner() => Call("preloadAds",
        [.. s_kind, new("userId", "userId123"), new("rewardName", "金币"), new("rewardAmount", "3"), new("isShowDownloadBar", "1"), .. s_size]);

    public bool ADBannerHasCached() => Call("isAdReady", s_kind);

    public void ADHideBanner()
    {
        // Without this, a show that is still waiting would bring the banner up after it was
        // hidden.
        StopAllCoroutines();
        Call("hideAds", s_kind);
    }

    /// <param name="pos">1 for the top, 2 for the bottom.</param>
    public void ADShowBanner(int pos)
    {
        StopAllCoroutines();
        StartCoroutine(ShowWhenReady(pos));
    }

    protected override void Awake()
    {
        base.Awake();
        DontDestroyOnLoad(gameObject);
    }

    private static bool Call(string function, KeyValuePair<string, string>[] args) => TarskSDKEngine.Instance.CallFunction(function, args);

    private IEnumerator ShowWhenReady(int pos)
    {
        ADPreloadBanner();
        // Checks at once and then after each second, up to four times: the fourth failure, about
        // three seconds in, gives up without a word to the caller.
        for (var i = 1; !ADBannerHasCached(); i++)
        {
            if (i == MostChecks)
            {
                yield break;
            }
            yield return new WaitForSeconds(1);
        }
        yield return new WaitForSeconds(2);
        // Only the top is named to the library; 2 leaves gravity out, and other values load a
        // banner but never show it.
        if (pos is 1 or 2)
        {
            Call("showAds", pos == 1 ? [.. s_kind, new("gravity", "top"), .. s_size] : [.. s_kind, .. s_size]);
        }
    }
}
