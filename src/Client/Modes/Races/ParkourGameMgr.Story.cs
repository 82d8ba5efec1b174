using System.Collections;
using Client.Core;
using Client.Data;
using Client.Match;
using Client.Player;

namespace Client.Modes;

/// <content>What scripts and the match do with the clock of a run alone.</content>
public sealed partial class ParkourGameMgr
{
    private readonly StoryRun _story = new();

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
    public float OfflineTime => _story.Seconds;

    public bool EnableTimeCount => _story.IsCounting;

    private static MatchTicket Ticket => MatchTicket.Running ?? MatchTicket.Roomless;

    /// <param name="cancount">0 stops the clock.</param>
    /// <param name="way">Unless it is 0, the whole game stands still with the clock.</param>
    public void SetOfflineEnableTimeCount(int cancount, int way)
    {
        _story.IsCounting = cancount != 0;
        if (way != 0)
        {
            GameSpeed.Hold(this, cancount != 0 ? 1 : 0);
        }
    }

    /// <summary>Gives some seconds back.</summary>
    public void DecreaseOfflineModeTime(int time)
    {
        _story.Seconds -= time;
        Base.Events.ins.FireLua("ui", "ResetOfflineModeStar");
    }

    public void SetLastOfflineTime() => _story.ReachCheckpoint();

    public void BackToLastOfflineTime() => _story.BackToCheckpoint();

    public bool HasEndOfflineMode() => OfflineTime >= OfflineModeEndTime;

    /// <summary>The countdown has begun: the clock runs from its end on.</summary>
    public void EnableOfflineModeCountDown() => StartCoroutine(CountSoon());

    /// <summary>Brings the player here back at once.</summary>
    public void RevivePlayerForce()
    {
        if (GameMgr.ins is { } match && PlayerRootScript.self is { } fighter)
        {
            // Whoever has won before runs again.
            Triumph.Dismiss();
            _hooks.ReleaseAll();
            match.ParkourRevivePlayer(fighter);
            _story.Resume();
        }
    }

    /// <summary>A task: after a look at the misfortune the scripts decide.</summary>
    public IEnumerator ShowUIWhenPlayerDeath()
    {
        yield return new WaitForSeconds(2);
        StoryRun.Tell("StoryModePlayerDeath");
    }

    private IEnumerator CountSoon()
    {
        yield return new WaitForSeconds(1);
        _story.IsCounting = true;
    }
}
