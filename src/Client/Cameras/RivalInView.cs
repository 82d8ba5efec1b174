using Client.Match;
using Client.Player;

namespace Client.Cameras;

/// <summary>
/// In a wide level a view that goes along with one fighter holds their nearest rival too: it gives way to the side, and where that isn't
/// enough it steps back.
/// </summary>
public sealed class RivalInView
{
    private const float Margin = 3;

    /// <summary>Fighters are still easy to tell apart then.</summary>
    private const float FarthestShare = 1.5f;

    private const float SmoothTime = 0.7f;

    /// <summary>So much nearer must another one be before the view goes over to them.</summary>
    private const float Faithfulness = 4;

    private PlayerRootScript? _rival;
    private float _share = 1;
    private float _speed;
    private float _aside;
    private float _asideSpeed;

    /// <summary>Where the view's middle has to be, as near as possible to the wanted place.</summary>
    public float Hold(PlayerRootScript? fighter, float wanted, Camera camera)
    {
        _rival = fighter == null ? null : NearestTo(fighter);
        var apart = _rival == null ? 0 : Math.Abs(Distance(fighter!, _rival));
        var half = camera.orthographicSize * camera.aspect;
        StepBack(camera, (apart / 2 + Margin) / (half / _share));
        // Another rival is no reason to leap.
        _aside = Mathf.SmoothDamp(_aside, _rival == null ? 0 : Aside(fighter!, _rival, wanted, half), ref _asideSpeed, SmoothTime);
        return wanted + _aside;
    }

    /// <summary>As near as in other levels.</summary>
    public void Release(Camera camera)
    {
        (_rival, _share, _speed, _aside, _asideSpeed) = (null, 1, 0, 0, 0);
        SetShare(camera);
    }

    private static float Aside(PlayerRootScript fighter, PlayerRootScript rival, float wanted, float half)
    {
        // Who is out of reach is at least shown the way to; the fighter stays in the picture.
        var (own, room) = (fighter.hipRig.position.z, Math.Max(half - Margin, 0));
        var theirs = own + Math.Clamp(Distance(fighter, rival), -2 * room, 2 * room);
        // When both stand at the edges, rounding can leave no place between the two limits.
        return Math.Max(Math.Min(wanted, Math.Min(own, theirs) + room), Math.Max(own, theirs) - room) - wanted;
    }

    private static float Distance(PlayerRootScript from, PlayerRootScript to) => to.hipRig.position.z - from.hipRig.position.z;

    private PlayerRootScript? NearestTo(PlayerRootScript fighter)
    {
        PlayerRootScript? nearest = null;
        var least = float.PositiveInfinity;
        foreach (var other in GameMgr.ins?.characterAllList ?? [])
        {
            if (other == null || other == fighter || other.info.isNotAlive || other.IsSameTeam(fighter))
            {
                continue;
            }
            var distance = Math.Abs(Distance(fighter, other)) - (other == _rival ? Faithfulness : 0);
            if (distance < least)
            {
                (nearest, least) = (other, distance);
            }
        }
        return nearest;
    }

    private void StepBack(Camera camera, float share)
    {
        _share = Mathf.SmoothDamp(_share, Math.Clamp(share, 1, FarthestShare), ref _speed, SmoothTime);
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
