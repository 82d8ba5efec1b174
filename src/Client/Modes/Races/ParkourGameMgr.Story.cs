using System.Collections;
using Client.Core;
using Client.Data;
using Client.Match;
using Client.Player;

namespace Client.Modes;

/// <content>The clock of a solo race, as scripts and the match use it.</content>
public sealed partial class ParkourGameMgr
{
    private readonly StoryRun _story = new();

    /// <summary>Whether this is a solo race against a time limit.</summary>
    public static bool IsStoryMode
    {
        get => Setup.IsStory;
        set => MatchSetup.ForScenesWithoutRoom = MatchSetup.ForScenesWithoutRoom with { IsStory = value };
    }

    /// <summary>The time limit of a solo race, in seconds.</summary>
    public static float OfflineModeEndTime
    {
        get => Setup.StoryTime;
        set => MatchSetup.ForScenesWithoutRoom = MatchSetup.ForScenesWithoutRoom with { StoryTime = value };
    }

    /// <summary>Seconds that the runner has needed.</summary>
    public float OfflineTime => _story.Seconds;

    /// <summary>Whether the clock is running.</summary>
    public bool EnableTimeCount => _story.IsCounting;

    private static MatchSetup Setup => MatchSetup.Running ?? MatchSetup.ForScenesWithoutRoom;

    /// <param name="cancount">0 stops the clock.</param>
    /// <param name="displayMode">Unless it is 0, the whole game is paused with the clock.</param>
    public void SetOfflineEnableTimeCount(int cancount, int displayMode)
    {
        _story.IsCounting = cancount != 0;
        if (displayMode != 0)
        {
            GameSpeed.Hold(this, cancount != 0 ? 1 : 0);
        }
    }

    /// <summary>Takes some seconds off the time that the runner has needed.</summary>
    public void DecreaseOfflineModeTime(int time)
    {
        _story.Seconds -= time;
        Base.Events.ins.FireLua("ui", "ResetOfflineModeStar");
    }

    /// <summary>Called at a checkpoint: stores the current time for <see cref="BackToLastOfflineTime"/>.</summary>
    public void SetLastOfflineTime() => _story.ReachCheckpoint();

    public void BackToLastOfflineTime() => _story.ResetToCheckpoint();

    /// <summary>Whether the time is up.</summary>
    public bool HasEndOfflineMode() => OfflineTime >= OfflineModeEndTime;

    /// <summary>Called when the countdown begins. The clock starts at its end.</summary>
    public void EnableOfflineModeCountDown() => StartCoroutine(StartClockAfterCountdown());

    /// <summary>Revives the local player at once.</summary>
    public void RevivePlayerForce()
    {
        if (GameMgr.ins is { } match && PlayerRootScript.self is { } fighter)
        {
            // The runner may have finished before, and still be held there.
            VictoryCelebration.Dismiss();
            _runnersAtFinish.ReleaseAll();
            match.ParkourRevivePlayer(fighter);
            _story.Resume();
        }
    }

    /// <summary>A coroutine that informs the scripts about a death after a moment; they decide what follows.</summary>
    public IEnumerator ShowUIWhenPlayerDeath()
    {
        yield return new WaitForSeconds(2);
        StoryRun.FireEvent("StoryModePlayerDeath");
    }

    private IEnumerator StartClockAfterCountdown()
    {
        yield return new WaitForSeconds(1);
        _story.IsCounting = true;
    }
}
