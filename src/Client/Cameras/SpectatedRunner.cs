using Client.Match;
using Client.Player;

namespace Client.Cameras;

/// <summary>Chooses whom a spectator of a race sees: one runner as long as they run, then the fastest.</summary>
public sealed class SpectatedRunner
{
    /// <summary>Seconds between two checks of how far each runner has moved.</summary>
    private const float CheckInterval = 1;

    /// <summary>Runners who have moved less since the last check are standing still.</summary>
    private const float MinDistance = 1.5f;

    private readonly Dictionary<PlayerRootScript, Vector3> _lastPositions = [];
    private double _lastCheckTime = double.NegativeInfinity;

    public PlayerRootScript? Runner { get; private set; }

    /// <summary>Called once per frame; true if the runner has changed.</summary>
    public bool Refresh()
    {
        if (Time.time - _lastCheckTime < CheckInterval)
        {
            return false;
        }
        _lastCheckTime = Time.time;
        var (fastest, longest, isStillRunning) = (Runner, MinDistance, false);
        foreach (var fighter in GameMgr.ins?.characterAllList ?? [])
        {
            if (fighter == null)
            {
                continue;
            }
            var position = fighter.hipRig.position;
            var distance = _lastPositions.TryGetValue(fighter, out var last) ? Vector3.Distance(last, position) : 0;
            _lastPositions[fighter] = position;
            if (distance >= MinDistance && !fighter.info.isNotAlive && fighter.info.num_final_point == 0)
            {
                isStillRunning |= fighter == Runner;
                (fastest, longest) = distance > longest ? (fighter, distance) : (fastest, longest);
            }
        }
        if (isStillRunning || fastest == Runner)
        {
            return false;
        }
        Runner = fastest;
        return true;
    }
}
