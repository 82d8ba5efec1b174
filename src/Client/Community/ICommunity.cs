namespace Client.Community;

/// <summary>The functions of the plug-in service that scripts call.</summary>
public interface ICommunity
{
    /// <summary>Null in builds without the service, and before it has started.</summary>
    static ICommunity? Live { get; set; }

    /// <summary>Called when the player has watched the advert that the service requested.</summary>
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
