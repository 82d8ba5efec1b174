using Client.Data;

namespace Client.Sdk;

public enum EADStyle
{
    None = -1,
    Banner = 0,
    Interstitial = 1,
    RewardVideo = 2,
    FullScreenVideo = 3,
}

/// <summary>An advertising network, with the number that scripts know.</summary>
/// <param name="RewardAmount">The player's reward, as reported to the library.</param>
/// <param name="IsChannel">The network of the store that sells the game: its functions have names of their own, and it answers in codes.</param>
/// <param name="IsPhone">It has a library of its own on phones, and nothing here.</param>
internal readonly record struct AdNetworkKind(int Type, EADStyle Style, int RewardAmount = 2, bool IsPhone = false, bool IsChannel = false)
{
    public static readonly AdNetworkKind[] All =
    [
        new(0, EADStyle.RewardVideo, IsPhone: true),
        new(1, EADStyle.RewardVideo, IsPhone: true),
        new(2, EADStyle.RewardVideo, IsPhone: true),
        new(3, EADStyle.RewardVideo, IsPhone: true),
        new(4, EADStyle.RewardVideo, IsChannel: true),
        new(5, EADStyle.RewardVideo),
        new(6, EADStyle.FullScreenVideo, 3),
        new(7, EADStyle.Interstitial, 3),
        new(8, EADStyle.RewardVideo),
        new(9, EADStyle.Interstitial, 3),
    ];
}

/// <summary>The advert of one network, from loading to closing. The account library does the work.</summary>
internal sealed class AdNetwork(AdNetworkKind kind, AdManager manager)
{
    /// <summary>Seconds after which a load that never reports back no longer blocks others.</summary>
    private const float LongestLoad = 30;

    /// <summary>Seconds after which an advert that never closes gets no more answers.</summary>
    private const float LongestShow = 120;

    /// <summary>In seconds. A player who returns from a video sooner has only switched windows while it began.</summary>
    private const float ShortestFilm = 3;

    private double? _loadBegan;
    private double _showBegan;
    private bool _isLoaded;
    private bool _isOpen;
    private bool _isCompleted;
    private bool _hasClosed;
    private bool _isPaid;
    private bool _isMuting;

    public EADStyle Style => kind.Style;

    public int Type => kind.Type;

    public bool IsChannel => kind.IsChannel;

    public bool IsPhone => kind.IsPhone;

    public bool IsLoading => _loadBegan is { } began && Time.realtimeSinceStartup - began < LongestLoad;

    /// <summary>Another request now means that the player has pressed the button twice.</summary>
    public bool HasJustBegun => _isOpen && Time.realtimeSinceStartup - _showBegan < ShortestFilm;

    private bool IsShowing => _isOpen && Time.realtimeSinceStartup - _showBegan < LongestShow;

    public bool HasCached => _isLoaded || !kind.IsPhone && !IsLoading && Call("isAdReady");

    /// <summary>Also true when the player has watched long enough, whatever the library says.</summary>
    private bool IsSeen => _isCompleted || !IsChannel && kind.Style == EADStyle.RewardVideo
        && Time.realtimeSinceStartup - _showBegan is var seconds && seconds >= DevConfig.SeeADValidTime && seconds <= LongestLoad;

    private string AdType => $"{(int)kind.Style}";

    public void Load(string userId)
    {
        if (kind.IsPhone || IsLoading)
        {
            return;
        }
        _loadBegan = Time.realtimeSinceStartup;
        Call(IsChannel ? "loadChannelAd" : "preloadAds", ("userId", userId), ("rewardName", "钻石"), ("rewardAmount", $"{kind.RewardAmount}"), ("isShowDownloadBar", "1"));
    }

    public bool Show()
    {
        var isShown = HasCached && Call(IsChannel ? "showChannelAd" : "showAds");
        // Even when it has expired and can't be shown: as long as there is one, no other is loaded.
        _isLoaded = false;
        if (!isShown)
        {
            return false;
        }
        (_isOpen, _isCompleted, _hasClosed, _isPaid) = (true, false, false, false);
        _showBegan = Time.realtimeSinceStartup;
        return true;
    }

    /// <summary>The player is back in the game. Not every library reports that its advert has closed.</summary>
    public void Return()
    {
        if (kind.Style != EADStyle.RewardVideo || Time.realtimeSinceStartup - _showBegan > ShortestFilm)
        {
            Mute(false);
        }
        if (_isOpen && IsSeen)
        {
            Close();
        }
    }

    /// <summary>The player asks for another one, so this one is over. Not every library says so.</summary>
    public void End()
    {
        if (_isOpen)
        {
            (_hasClosed, _isOpen) = (true, false);
            Mute(false);
            PayIfDue();
        }
    }

    /// <summary>Handles a store's code for the state of its advert. Other codes aren't about adverts.</summary>
    public void HandleResultCode(int code)
    {
        var action = code switch
        {
            0 or 6 => 6,
            1 => 1,
            3 => 4,
            4 => 2,
            5 => 3,
            _ => -1,
        };
        if (action is 2 or 3 or 4 ? IsShowing : IsLoading)
        {
            Hear(action);
        }
    }

    /// <summary>Handles a new state of the advert.</summary>
    public void Hear(int action)
    {
        switch (action)
        {
            case 0:
                (_loadBegan, _isLoaded) = (null, true);
                manager.Retry(this);
                break;
            case 1:
                _loadBegan = null;
                AdManager.Tell("ADVIDEO_LOAD_FAIL", Type);
                break;
            case 2:
                Mute(true);
                AdManager.Tell("ADVIDEO_SHOW", Type);
                break;
            case 3:
                _isCompleted = true;
                PayIfDue();
                break;
            case 4:
                Mute(false);
                AdManager.Tell("ADVIDEO_CLOSE", Type);
                Close();
                break;
            case 6:
                _loadBegan = null;
                break;
        }
    }

    /// <summary>Only ends the silence that this advert has caused: others may need it too.</summary>
    private void Mute(bool isQuiet)
    {
        if (isQuiet != _isMuting)
        {
            _isMuting = isQuiet;
            if (isQuiet)
            {
                IGameSound.Live?.PauseAudio();
            }
            else
            {
                IGameSound.Live?.ResumeAudio();
            }
        }
    }

    private void Close()
    {
        End();
        Load(ADMgr.DEFAULT_USER);
    }

    /// <summary>Rewards each advert once, when it is over; the library may report late that it was watched.</summary>
    private void PayIfDue()
    {
        if (_hasClosed && IsSeen && !_isPaid)
        {
            _isPaid = true;
            manager.Reward(Type);
        }
    }

    private bool Call(string function, params (string Key, string Value)[] more) => TarskSDKEngine.Instance.CallFunction(function, IsChannel ? null :
        [KeyValuePair.Create("type", "fromBase"), KeyValuePair.Create("adType", AdType), .. more.Select(static arg => KeyValuePair.Create(arg.Key, arg.Value))]);
}
