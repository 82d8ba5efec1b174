using Client.Player;

namespace Client.Modes;

/// <summary>A solo race against the clock. Scripts set the time limit, receive the events and decide what follows.</summary>
internal sealed class StoryRun
{
    /// <summary>Enough damage to kill a protected runner, too.</summary>
    private const int TimeUpDamage = 20000;

    private const int FramesPerTimeEvent = 10;

    private const float MinRaceSeconds = 10;

    private float _secondsAtCheckpoint;

    /// <summary>Whether the runner has arrived, or the time is up.</summary>
    private bool _isOver;

    /// <summary>The seconds that the runner has needed so far.</summary>
    public float Seconds { get; set; }

    public bool IsCounting { get; set; }

    public static void FireEvent(string eventName, params object?[] args) => Base.Events.ins.FireLua("ParkourGameMgr", eventName, args);

    public void ReachCheckpoint() => _secondsAtCheckpoint = Seconds;

    public void ResetToCheckpoint() => Seconds = _secondsAtCheckpoint;

    /// <summary>Called once per frame. After the finish the time stops, so that the runner keeps the stars.</summary>
    public void Update(float limit)
    {
        if (_isOver)
        {
            return;
        }
        if (IsCounting)
        {
            Seconds += Time.deltaTime;
        }
        if (Seconds >= limit)
        {
            _isOver = true;
            PlayerRootScript.self?.health.TakeDamageSelf(null, TimeUpDamage);
            FireEvent("StoryModeUnfinished");
        }
        if (Time.frameCount % FramesPerTimeEvent == 0)
        {
            Base.Events.ins.FireLua("ui", "TimeToDriveUI", Seconds);
        }
        UIOfflineModeBattle.ins?.SetCurrTime(limit - Seconds);
    }

    /// <summary>Called at the finish; false if the runner can't be there yet, or if the race is already over.</summary>
    /// <param name="sinceStart">Real seconds since the start.</param>
    public bool Arrive(float sinceStart)
    {
        if (_isOver || sinceStart <= MinRaceSeconds)
        {
            return false;
        }
        (_isOver, IsCounting) = (true, false);
        FireEvent("StoryModeFinished", Seconds);
        return true;
    }

    /// <summary>Called when the runner has been revived.</summary>
    public void Resume() => (_isOver, IsCounting) = (false, true);
}
