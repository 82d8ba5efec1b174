namespace Client.Community;

/// <summary>What the scripts ask of the community service.</summary>
public interface ICommunity
{
    /// <summary>Null in builds without one, and before it has started.</summary>
    static ICommunity? Live { get; set; }

    /// <summary>Called when the player has watched the advert that the service asked for.</summary>
    void NimbraAdFinish(string json);

    void NimbraShowPanel(string name);

    void NimbraLogout();

    /// <summary>Tells the scripts of its panels that are ready.</summary>
    void NimbraShowIcon();

    /// <summary>Passes the plug-ins' calls of this function on to the scripts.</summary>
    void NimbraSetCallBack(string name);

    /// <summary>Tells the scripts where something is new.</summary>
    void NimbraShowRedPoint();
}
