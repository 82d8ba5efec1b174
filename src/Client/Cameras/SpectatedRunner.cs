using Client.Match;
using Client.Player;

namespace Client.Cameras;

/// <summary>Chooses whom a spectator of a race sees: one runner as long as they run, then the fastest.</summary>
public sealed class SpectatedRunner
{
    /// <summary>Seconds between two looks at how far everybody has come.</summary>
    private const float Pause = 1;

    /// <summary>Runners who have moved less since the last check are standing about.</summary>
    private const float LeastWay = 1.5f;

    private readonly Dictionary<PlayerRootScript, Vector3> _places = [];
    private double _lastLook = double.NegativeInfinity;

    public PlayerRootScript? Who { get; private set; }

    /// <summary>Called once per frame; true if the runner has changed.</summary>
    public bool Look()
    {
        if (Time.time - _lastLook < Pause)
        {
            return false;
        }
        _lastLook = Time.time;
        var (fastest, longest, goesOn) = (Who, LeastWay, false);
        foreach (var fighter in GameMgr.ins?.characterAllList ?? [])
        {
            if (fighter == null)
            {
                continue;
            }
            var place = fighter.hipRig.position;
            var way = _places.TryGetValue(fighter, out var last) ? Vector3.Distance(last, place) : 0;
            _places[fighter] = place;
            if (way >= LeastWay && !fighter.info.isNotAlive && fighter.info.num_final_point == 0)
            {
                goesOn |= fighter == Who;
                (fastest, longest) = way > longest ? (fighter, way) : (fastest, longest);
            }
        }
        if (goesOn || fastest == Who)
        {
            return false;
        }
        Who = fastest;
        return true;
    }
}
