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

/// <summary>Who sends adverts, as scripts number them.</summary>
/// <param name="RewardAmount">What the library is told that the player gets.</param>
/// <param name="IsChannel">That of the shop which sells the game: its functions have names of their own, and it answers in codes.</param>
/// <param name="IsPhone">It has a program of its own on phones, and nothing here.</param>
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

/// <summary>One network's advert on its way: loaded, shown, watched, closed. The account library does the work.</summary>
internal sealed class AdNetwork(AdNetworkKind kind, AdDesk desk)
{
    /// <summary>A load that never reports back keeps others waiting for so many seconds.</summary>
    private const float LongestLoad = 30;

    /// <summary>And of one that never closes, nothing is heard any more after so many.</summary>
    private const float LongestShow = 120;

    /// <summary>Whoever comes back from a film sooner than this only switched windows while it began.</summary>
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

    /// <summary>Who asks for one now has pressed the button twice.</summary>
    public bool HasJustBegun => _isOpen && Time.realtimeSinceStartup - _showBegan < ShortestFilm;

    private bool IsShowing => _isOpen && Time.realtimeSinceStartup - _showBegan < LongestShow;

    public bool HasCached => _isLoaded || !kind.IsPhone && !IsLoading && Call("isAdReady");

    /// <summary>Whoever has watched long enough has seen it, whatever the library says.</summary>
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
        // Also when it has grown too old to be shown: as long as there is one, no other is loaded.
        _isLoaded = false;
        if (!isShown)
        {
            return false;
        }
        (_isOpen, _isCompleted, _hasClosed, _isPaid) = (true, false, false, false);
        _showBegan = Time.realtimeSinceStartup;
        return true;
    }

    /// <summary>The player looks at the game again. Not every library says that its advert has closed.</summary>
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

    /// <summary>A channel's code for what has become of its advert; others it means for somebody else.</summary>
    public void HearCode(int code)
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

    /// <summary>What has become of its advert.</summary>
    public void Hear(int action)
    {
        switch (action)
        {
            case 0:
                (_loadBegan, _isLoaded) = (null, true);
                desk.Retry(this);
                break;
            case 1:
                _loadBegan = null;
                AdDesk.Tell("ADVIDEO_LOAD_FAIL", Type);
                break;
            case 2:
                Mute(true);
                AdDesk.Tell("ADVIDEO_SHOW", Type);
                break;
            case 3:
                _isCompleted = true;
                PayIfDue();
                break;
            case 4:
                Mute(false);
                AdDesk.Tell("ADVIDEO_CLOSE", Type);
                Close();
                break;
            case 6:
                _loadBegan = null;
                break;
        }
    }

    /// <summary>Only what this advert has silenced sounds again: others may want silence too.</summary>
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

    /// <summary>Once for each show, when it is over; the library may say late that it was watched.</summary>
    private void PayIfDue()
    {
        if (_hasClosed && IsSeen && !_isPaid)
        {
            _isPaid = true;
            desk.Reward(Type);
        }
    }

    private bool Call(string function, params (string Key, string Value)[] more) => TarskSDKEngine.Instance.CallFunction(function, IsChannel ? null :
        [KeyValuePair.Create("type", "fromBase"), KeyValuePair.Create("adType", AdType), .. more.Select(static arg => KeyValuePair.Create(arg.Key, arg.Value))]);
}
