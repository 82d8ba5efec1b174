/*
 * Loads a banner and shows it through named functions of the platform library, in a coroutine that
 * ADShowBanner starts. Showing and hiding both stop the running coroutine first, so at most one
 * request is waiting.
 */
using System.Collections;
using Client.Core;

namespace Client.Sdk;

/// <summary>The advertising banner. It outlives scenes.</summary>
public sealed class ADBannerMgr : SceneSingleton<ADBannerMgr>
{
    private const int MaxChecks = 4;

    private static readonly KeyValuePair<string, string>[] s_bannerParameters = [new("type", "fromBase"), new("adType", "0"), new("companyType", "byteDance")];
    private static readonly KeyValuePair<string, string>[] s_sizeParameters = [new("width", "350"), new("height", "50")];

    public void ADPreloadBanner() => Call("preloadAds",
        [.. s_bannerParameters, new("userId", "userId123"), new("rewardName", "金币"), new("rewardAmount", "3"), new("isShowDownloadBar", "1"),
            .. s_sizeParameters]);

    public bool ADBannerHasCached() => Call("isAdReady", s_bannerParameters);

    public void ADHideBanner()
    {
        // A request that is still waiting would otherwise show the banner after it was hidden.
        StopAllCoroutines();
        Call("hideAds", s_bannerParameters);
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
        // Checks at once, then after 1, 2 and 3 seconds. When the fourth check fails, the request
        // ends without showing anything or reporting it.
        for (var i = 1; !ADBannerHasCached(); i++)
        {
            if (i == MaxChecks)
            {
                yield break;
            }
            yield return new WaitForSeconds(1);
        }
        yield return new WaitForSeconds(2);
        // Any other position still loads a banner, but doesn't show it. Only the top is named to
        // the library; the bottom is requested by leaving gravity out.
        if (pos is 1 or 2)
        {
            Call("showAds", pos == 1 ? [.. s_bannerParameters, new("gravity", "top"), .. s_sizeParameters] : [.. s_bannerParameters, .. s_sizeParameters]);
        }
    }
}
