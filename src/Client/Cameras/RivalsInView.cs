using Client.Match;
using Client.Player;

namespace Client.Cameras;

/// <summary>
/// In a wide level a view that goes along with one fighter holds as many of their rivals as it can: it gives way to the side, and where that isn't
/// enough it steps back. Until the fight begins it shows everybody.
/// </summary>
public sealed class RivalsInView
{
    private const float Margin = 3;

    /// <summary>Fighters are still easy to tell apart then.</summary>
    private const float FarthestShare = 1.6f;

    /// <summary>Nobody has to aim yet.</summary>
    private const float OpeningShare = 2;

    private const float SmoothTime = 0.8f;
    private const float OpeningSmoothTime = 0.3f;

    /// <summary>Whoever has been in view may go so much farther before the view lets go of them.</summary>
    private const float Faithfulness = 3;

    private readonly List<(PlayerRootScript Who, float Away)> _rivals = [];
    private readonly List<PlayerRootScript> _held = [];
    private float _share = 1;
    private float _speed;

    /// <summary>How far the view reaches to both sides of the fighter. Another rival is no reason to leap.</summary>
    private float _low;
    private float _lowSpeed;
    private float _high;
    private float _highSpeed;

    /// <summary>Where the view's middle has to be, as near as possible to the wanted place.</summary>
    public float Hold(PlayerRootScript? fighter, float wanted, Camera camera)
    {
        var half = camera.orthographicSize * camera.aspect;
        var (most, smoothTime) = GameMgr.ins is { GameHasStartForMap: false } ? (OpeningShare, OpeningSmoothTime) : (FarthestShare, SmoothTime);
        var (low, high) = fighter == null ? (0, 0) : Choose(fighter, 2 * (half / _share * most - Margin));
        StepBack(camera, Math.Clamp(((high - low) / 2 + Margin) / (half / _share), 1, most), smoothTime);
        _low = Mathf.SmoothDamp(_low, low, ref _lowSpeed, smoothTime);
        _high = Mathf.SmoothDamp(_high, high, ref _highSpeed, smoothTime);
        return fighter == null ? wanted : Middle(wanted - fighter.hipRig.position.z, Math.Max(half - Margin, 0)) + fighter.hipRig.position.z;
    }

    /// <summary>As near as in other levels.</summary>
    public void Release(Camera camera)
    {
        _held.Clear();
        (_share, _speed, _low, _lowSpeed, _high, _highSpeed) = (1, 0, 0, 0, 0, 0);
        SetShare(camera);
    }

    /// <summary>Seen from the fighter, who stays in the picture: whoever is out of reach is at least shown the way to.</summary>
    private float Middle(float wanted, float room)
    {
        var isTight = _high - _low >= 2 * room;
        return Math.Clamp(isTight ? (_low + _high) / 2 : Math.Clamp(wanted, _high - room, _low + room), -room, room);
    }

    /// <summary>How far the view has to reach to both sides of the fighter for the most rivals that fit in a width, or for the nearest one.</summary>
    private (float Low, float High) Choose(PlayerRootScript fighter, float width)
    {
        FindRivals(fighter);
        var (best, bestValue, nearest) = ((Low: 0f, High: 0f), 0f, 0f);
        for (var first = -1; first < _rivals.Count; first++)
        {
            // The view begins with this rival, or with the fighter.
            var start = first < 0 ? 0 : _rivals[first].Away;
            var (low, high, value) = (Math.Min(start, 0), 0f, 0f);
            foreach (var (who, away) in _rivals)
            {
                var isHeld = _held.Contains(who);
                if (away >= low && away - low <= width + (isHeld ? Faithfulness : 0))
                {
                    high = Math.Max(high, away);
                    value += isHeld ? 1.5f : 1;
                }
            }
            // Of equals the nearer ones.
            value -= (high - low) / 1000;
            if (start <= 0 && -start <= width + Faithfulness && value > bestValue)
            {
                (best, bestValue) = ((low, high), value);
            }
            nearest = first >= 0 && (nearest == 0 || Math.Abs(start) < Math.Abs(nearest)) ? start : nearest;
        }
        _held.Clear();
        if (bestValue <= 0)
        {
            return (Math.Min(nearest, 0), Math.Max(nearest, 0));
        }
        foreach (var (who, away) in _rivals)
        {
            if (away >= best.Low && away <= best.High)
            {
                _held.Add(who);
            }
        }
        return best;
    }

    private void FindRivals(PlayerRootScript fighter)
    {
        _rivals.Clear();
        foreach (var other in GameMgr.ins?.characterAllList ?? [])
        {
            if (other != null && other != fighter && !other.info.isNotAlive && !other.IsSameTeam(fighter))
            {
                _rivals.Add((other, other.hipRig.position.z - fighter.hipRig.position.z));
            }
        }
    }

    private void StepBack(Camera camera, float share, float smoothTime)
    {
        _share = Mathf.SmoothDamp(_share, share, ref _speed, smoothTime);
        SetShare(camera);
    }

    private void SetShare(Camera camera)
    {
        if (camera.GetComponent<AutoFixedCameraSize>() is { } size && size.Share != _share)
        {
            size.Share = _share;
        }
    }
}
