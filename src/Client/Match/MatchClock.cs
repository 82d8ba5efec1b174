using Client.Data;
using Client.Multiplayer;
using Client.Presentation;

namespace Client.Match;

/// <summary>
/// Shows the remaining time of the match, as sent by the room: first as a small clock, and for the last ten seconds in large numbers over the level.
/// </summary>
internal sealed class MatchClock(GameMgr match)
{
    private const int LargeClockSeconds = 10;

    /// <summary>Once shown, the large clock stays while the remaining time is at most this: the room may correct it upwards.</summary>
    private const int MaxLargeClockSeconds = 14;

    /// <summary>Real seconds between two requests.</summary>
    private const float RequestInterval = 1;

    private CountDownTimer? _largeClock;
    private double _lastRequestedAt = double.NegativeInfinity;

    /// <summary>The second at which the match has to end at the latest; null if only the room decides.</summary>
    private int? _deadline;

    public int Elapsed { get; private set; }

    /// <summary>0 while unknown, and in matches without a time limit.</summary>
    public int Duration { get; private set; }

    public int Remaining => Duration - Math.Max(Elapsed, 0);

    /// <summary>Ends the match within the given seconds.</summary>
    public void Shorten(float seconds) => _deadline = Math.Min(_deadline ?? int.MaxValue, Elapsed + (int)seconds);

    /// <summary>
    /// Called when the match has to end, if necessary in each frame until it does: right after the start of a level, the server doesn't accept the request yet.
    /// </summary>
    public void RequestEnd()
    {
        if (Time.unscaledTime - _lastRequestedAt > RequestInterval)
        {
            _lastRequestedAt = Time.unscaledTime;
            IBattleConnection.Live.Request(new Wire.Battle.MatchOverRequest());
        }
    }

    public void Set(int elapsed, int duration)
    {
        (Elapsed, Duration) = (elapsed, _deadline is { } latest && (duration < 1 || latest < duration) ? latest : duration);
        if (match.IsInLobby || match.has_run_game_round_over || Duration < 1)
        {
            return;
        }
        if (elapsed >= _deadline)
        {
            RequestEnd();
        }
        var showsLargeClock = _largeClock != null;
        if (Remaining <= LargeClockSeconds || showsLargeClock && Remaining <= MaxLargeClockSeconds)
        {
            if (!showsLargeClock)
            {
                _largeClock = EffectsLoader.ins?.LoadBattle("result_count_down")?.GetComponent<CountDownTimer>();
                ShowSmallClock(false);
            }
            _largeClock.Alive()?.SetLeftTime(Remaining);
            return;
        }
        if (showsLargeClock)
        {
            RemoveLargeClock();
            ShowSmallClock(true);
        }
        Base.Events.ins.FireLua("uib", "SyncGameResultTypeTime", elapsed, Remaining);
    }

    public void RemoveLargeClock() => Object.Destroy(_largeClock == null ? null : _largeClock.gameObject);

    private static void ShowSmallClock(bool visible) => Base.Events.ins.FireLua("uib", "SetGameResultTypeTimeVisible", visible);
}
