namespace Client.Community;

/// <summary>The functions of the plug-in service that scripts call.</summary>
public interface IPluginService
{
    /// <summary>Null until the service has started.</summary>
    static IPluginService? Live { get; set; }

    /// <summary>Called when the advert that a plug-in has requested is over, or couldn't be shown.</summary>
    void NimbraAdFinish(string json);

    void NimbraShowPanel(string name);

    void NimbraLogout();

    /// <summary>Tells the scripts which panels are ready.</summary>
    void NimbraShowIcon();

    /// <summary>From now on, tells the scripts when a plug-in calls the function with this name.</summary>
    void NimbraSetCallBack(string name);

    /// <summary>Tells the scripts which of the plug-ins' modules have something new.</summary>
    void NimbraShowRedPoint();
}
