using Client.App;
using Client.Core;
using Client.Core.Legacy;
using Client.Modes;
using Client.Net;
using Client.Sdk;
using Timer = Client.Core.Legacy.Timer;

namespace Client;

/// <summary>
/// Types that only third-party scripts, maps and plug-ins use, not the game itself. Their folders and namespaces are named like those of the game.
/// </summary>
public static class CompatibilityTypes
{
    /// <summary>Registers the types, so that the game finds them by name. Call it once, before the game loads anything.</summary>
    public static void Add()
    {
        TypeAssemblies.Add(typeof(CompatibilityTypes).Assembly);
        RestartHandler.Services.AddRange([typeof(PT_ThirdNoticer), typeof(ADBannerMgr), typeof(UmengSDKHost)]);
        Patcher.OtherService = OtherUpdateService.Check;
        GuideMgr.Reported += static progress => CustomsEventReporter.ReportEvent(progress, "");
        ClassFactory.Add<Timer>();
        ClassFactory.Add<TimerMS>();
        ClassFactory.Add<EventDispatcher>();
    }
}
