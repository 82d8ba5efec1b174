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

/// <summary>What doesn't change about an advertising network. Scripts know it by its number.</summary>
/// <param name="RewardAmount">The player's reward, as reported to the library.</param>
/// <param name="IsAppStore">The network of the app store that sells the game: its functions have other names, and it responds with codes.</param>
/// <param name="IsPhoneOnly">It is only available on phones.</param>
internal readonly record struct AdNetworkKind(int Number, EADStyle Style, int RewardAmount = 2, bool IsPhoneOnly = false, bool IsAppStore = false)
{
    public static readonly AdNetworkKind[] All =
    [
        new(0, EADStyle.RewardVideo, IsPhoneOnly: true),
        new(1, EADStyle.RewardVideo, IsPhoneOnly: true),
        new(2, EADStyle.RewardVideo, IsPhoneOnly: true),
        new(3, EADStyle.RewardVideo, IsPhoneOnly: true),
        new(4, EADStyle.RewardVideo, IsAppStore: true),
        new(5, EADStyle.RewardVideo),
        new(6, EADStyle.FullScreenVideo, 3),
        new(7, EADStyle.Interstitial, 3),
        new(8, EADStyle.RewardVideo),
        new(9, EADStyle.Interstitial, 3),
    ];
}

/// <summary>An advertising network and its advert, from loading to closing. The platform library does the work.</summary>
internal sealed class AdNetwork(AdNetworkKind kind, AdManager manager)
{
    /// <summary>Seconds after which a load that never reports back no longer blocks others.</summary>
    private const float LoadTimeout = 30;

    /// <summary>Seconds after which an advert that never closes no longer reacts to the store's result codes.</summary>
    private const float ShowTimeout = 120;

    /// <summary>The shortest video, in seconds. A player who returns sooner has only switched windows while it started.</summary>
    private const float MinVideoSeconds = 3;

    /// <summary>The longest video, in seconds. A player who returns later was probably away, and hasn't watched it.</summary>
    private const float MaxVideoSeconds = 30;

    private double? _loadStartedAt;
    private double _shownAt;
    private bool _isLoaded;
    private bool _isOpen;
    private bool _isCompleted;
    private bool _hasClosed;
    private bool _isRewarded;
    private bool _isMuting;

    public EADStyle Style => kind.Style;

    public int Number => kind.Number;

    public bool IsAppStore => kind.IsAppStore;

    public bool IsPhoneOnly => kind.IsPhoneOnly;

    public bool IsLoading => _loadStartedAt is { } startedAt && Time.realtimeSinceStartup - startedAt < LoadTimeout;

    /// <summary>Another request now means that the player has pressed the button twice.</summary>
    public bool HasJustStarted => _isOpen && Time.realtimeSinceStartup - _shownAt < MinVideoSeconds;

    private bool IsShowing => _isOpen && Time.realtimeSinceStartup - _shownAt < ShowTimeout;

    public bool HasCached => _isLoaded || !kind.IsPhoneOnly && !IsLoading && Call("isAdReady");

    /// <summary>Also true when a reward video has run long enough, since not every library reports its end. The store's network does.</summary>
    private bool WasWatched => _isCompleted || !IsAppStore && kind.Style == EADStyle.RewardVideo
        && Time.realtimeSinceStartup - _shownAt is var seconds && seconds >= DevConfigExtras.SeeADValidTime && seconds <= MaxVideoSeconds;

    private string StyleNumber => $"{(int)kind.Style}";

    public void Load(string userId)
    {
        if (kind.IsPhoneOnly || IsLoading)
        {
            return;
        }
        _loadStartedAt = Time.realtimeSinceStartup;
        Call(IsAppStore ? "loadChannelAd" : "preloadAds", ("userId", userId), ("rewardName", "钻石"), ("rewardAmount", $"{kind.RewardAmount}"),
            ("isShowDownloadBar", "1"));
    }

    public bool Show()
    {
        var isShown = HasCached && Call(IsAppStore ? "showChannelAd" : "showAds");
        // Also after a failure: while an expired advert counts as loaded, no other is requested.
        _isLoaded = false;
        if (!isShown)
        {
            return false;
        }
        _isOpen = true;
        _isCompleted = false;
        _hasClosed = false;
        _isRewarded = false;
        _shownAt = Time.realtimeSinceStartup;
        return true;
    }

    /// <summary>Called when the player is back in the game. Not every library reports that its advert has closed.</summary>
    public void OnPlayerReturned()
    {
        if (kind.Style != EADStyle.RewardVideo || Time.realtimeSinceStartup - _shownAt > MinVideoSeconds)
        {
            Mute(false);
        }
        if (_isOpen && WasWatched)
        {
            EndAndLoadNext();
        }
    }

    /// <summary>Ends the advert. Also called when the player requests another one, since not every library reports the end.</summary>
    public void End()
    {
        if (_isOpen)
        {
            (_hasClosed, _isOpen) = (true, false);
            Mute(false);
            RewardIfDue();
        }
    }

    /// <summary>Handles a store's code for the state of its advert. Other codes aren't about adverts.</summary>
    public void HandleResultCode(int code)
    {
        var state = code switch
        {
            0 or 6 => 6,
            1 => 1,
            3 => 4,
            4 => 2,
            5 => 3,
            _ => -1,
        };
        if (state is 2 or 3 or 4 ? IsShowing : IsLoading)
        {
            OnStateChanged(state);
        }
    }

    /// <summary>Handles a new state of the advert.</summary>
    /// <param name="state">
    /// 0 loaded, 1 failed to load, 2 opened, 3 watched to the end, 4 closed, 6 stopped loading without a result.
    /// </param>
    public void OnStateChanged(int state)
    {
        switch (state)
        {
            case 0:
                (_loadStartedAt, _isLoaded) = (null, true);
                manager.RetryShow(this);
                break;
            case 1:
                _loadStartedAt = null;
                AdManager.FireEvent("ADVIDEO_LOAD_FAIL", Number);
                break;
            case 2:
                Mute(true);
                AdManager.FireEvent("ADVIDEO_SHOW", Number);
                break;
            case 3:
                _isCompleted = true;
                RewardIfDue();
                break;
            case 4:
                Mute(false);
                AdManager.FireEvent("ADVIDEO_CLOSE", Number);
                EndAndLoadNext();
                break;
            case 6:
                _loadStartedAt = null;
                break;
        }
    }

    /// <summary>Only undoes this advert's own muting, since others may have muted the sound as well.</summary>
    private void Mute(bool isMuted)
    {
        if (isMuted != _isMuting)
        {
            _isMuting = isMuted;
            if (isMuted)
            {
                IGameSound.Live?.PauseAudio();
            }
            else
            {
                IGameSound.Live?.ResumeAudio();
            }
        }
    }

    private void EndAndLoadNext()
    {
        End();
        Load(ADMgr.DEFAULT_USER);
    }

    /// <summary>Rewards each advert once, when it is over; the library may report late that it was watched.</summary>
    private void RewardIfDue()
    {
        if (_hasClosed && WasWatched && !_isRewarded)
        {
            _isRewarded = true;
            manager.QueueReward(Number);
        }
    }

    private bool Call(string function, params (string Key, string Value)[] parameters) => TarskSDKEngine.Instance.CallFunction(function, IsAppStore ? null :
        [KeyValuePair.Create("type", "fromBase"), KeyValuePair.Create("adType", StyleNumber),
            .. parameters.Select(static arg => KeyValuePair.Create(arg.Key, arg.Value))]);
}
