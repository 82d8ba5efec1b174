using Client.Sdk;

namespace Client.Playground;

internal static class AdvertDemo
{
    /// <summary>Gives a coin for each advert that is watched to its end.</summary>
    private const string Script = """
        local Bridge = CS.LuaCodeBridge
        local coins = 0

        Bridge.InitADConfig("1|5")
        Bridge.InitSDK()

        local function offer()
          Events.fire("UI", "ShowDialogOKDefaultSort", "Coins: " .. coins, "One more for an advert?", Bridge.ShowRewardAd)
        end

        Events.add("SDK", "AD_SHOW_FINISH", function()
          coins = coins + 1
          offer()
        end)

        Events.add("SDK", "ADVIDEO_SHOW_FAIL", function(why)
          ShowToast(why == "1" and "It is on its way" or "There is no advert now")
          offer()
        end)

        offer()
        """;

    [PlaygroundScene("adverts", "A demo ad provider: an ad for three seconds, and one coin as a reward.")]
    private static void Build()
    {
        ScreenGallery.Build(Script);
        DemoAdverts.AddTo((DesktopPlatform)IPlatformLibrary.Live);
        // Scripts only get answers from the platform library after this.
        SDKButtJoint.Instance.Init("1", "Playground", "1", "1", "");
    }
}
