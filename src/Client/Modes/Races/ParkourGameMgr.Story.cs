using System.Collections;
using Client.Cameras;
using Client.Core;
using Client.Data;
using Client.Match;
using Client.Player;

namespace Client.Modes;

/// <content>The clock of the story: one runs alone against the time that the scripts give.</content>
public sealed partial class ParkourGameMgr
{
    private const float LastSeconds = 10;

    /// <summary>Goes through every protection.</summary>
    private const int TimeOut = 20000;

    private const int FramesPerTimeEvent = 10;

    private bool _hasCountDown10Start;
    private float _lastOfflineTime;
    private bool _hasShowUnfinished;
    private bool _hasShowFinished;
    private ulong _counter;

    public static bool IsStoryMode
    {
        get => Ticket.IsStory;
        set => MatchTicket.Roomless = MatchTicket.Roomless with { IsStory = value };
    }

    public static float OfflineModeEndTime
    {
        get => Ticket.StoryTime;
        set => MatchTicket.Roomless = MatchTicket.Roomless with { StoryTime = value };
    }

    /// <summary>Seconds that one has needed.</summary>
    [NotCopied] public float OfflineTime { get; private set; }

    [NotCopied] public bool EnableTimeCount { get; private set; }

    private static MatchTicket Ticket => MatchTicket.Running ?? MatchTicket.Roomless;

    /// <param name="cancount">0 stops the clock.</param>
    /// <param name="way">Unless it is 0, the whole game stands still with the clock.</param>
    public void SetOfflineEnableTimeCount(int cancount, int way)
    {
        EnableTimeCount = cancount != 0;
        if (way == 0)
        {
            return;
        }
        if (EnableTimeCount)
        {
            GameSpeed.Release(this);
        }
        else
        {
            GameSpeed.Hold(this, 0);
        }
    }

    /// <summary>Gives some seconds back.</summary>
    public void DecreaseOfflineModeTime(int time)
    {
        OfflineTime -= time;
        Base.Events.ins.FireLua("ui", "ResetOfflineModeStar");
    }

    public void SetLastOfflineTime() => _lastOfflineTime = OfflineTime;

    public void BackToLastOfflineTime() => OfflineTime = _lastOfflineTime;

    public bool HasEndOfflineMode() => OfflineTime >= OfflineModeEndTime;

    /// <summary>The countdown has begun: the clock runs from its end on.</summary>
    public void EnableOfflineModeCountDown() => StartCoroutine(EnableOfflineModeCountDownCortinue());

    /// <summary>Brings the player here back at once.</summary>
    public void RevivePlayerForce()
    {
        if (GameMgr.ins is { } match && PlayerRootScript.self is { } fighter)
        {
            // Whoever has won before runs again.
            Triumph.Dismiss();
            _hooks.ReleaseAll();
            match.ParkourRevivePlayer(fighter);
            _hasShowFinished = _hasShowUnfinished = false;
            EnableTimeCount = true;
        }
    }

    /// <summary>A task: after a look at the misfortune the scripts decide.</summary>
    public IEnumerator ShowUIWhenPlayerDeath()
    {
        yield return new WaitForSeconds(2);
        Tell("StoryModePlayerDeath");
    }

    private static void Tell(string what, params object?[] args) => Base.Events.ins.FireLua("ParkourGameMgr", what, args);

    private IEnumerator EnableOfflineModeCountDownCortinue()
    {
        yield return new WaitForSeconds(1);
        EnableTimeCount = true;
    }

    private void RunStoryClock()
    {
        if (EnableTimeCount)
        {
            OfflineTime += Time.deltaTime;
        }
        if (!_hasCountDown10Start)
        {
            _hasCountDown10Start = OfflineTime > OfflineModeEndTime - LastSeconds;
        }
        else if (HasEndOfflineMode() && !_hasShowUnfinished)
        {
            PlayerRootScript.self?.health.TakeDamageSelf(null, TimeOut);
            Tell("StoryModeUnfinished");
            _hasShowUnfinished = true;
        }
        if (++_counter % FramesPerTimeEvent == 0)
        {
            Base.Events.ins.FireLua("ui", "TimeToDriveUI", OfflineTime);
            UIOfflineModeBattle.ins?.SetCurrTime(OfflineModeEndTime - OfflineTime);
        }
    }

    private void FinishStory(PlayerRootScript fighter)
    {
        if (_hasShowFinished || RaceTime <= LastSeconds)
        {
            return;
        }
        _hasShowFinished = true;
        EnableTimeCount = false;
        Tell("StoryModeFinished", OfflineTime);
        _hooks.Take(fighter, 1);
        // Behind the question how it goes on.
        CloseUp.ins?.Prolong();
    }
}
