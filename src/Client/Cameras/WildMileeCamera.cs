using Client.Core;
using Client.Match;

namespace Client.Cameras;

/// <summary>What a camera needs to know about the soul of a dead player that it follows.</summary>
public interface ICameraTarget
{
    bool isLookRightNow { get; }
}

/// <summary>Follows the player, or the soul of a dead one, through a wide level. It waits at first, so that the player can look at the level.</summary>
public sealed class WildMileeCamera : FollowCamera
{
    /// <summary>Seconds; short enough for the camera to reach the player before the countdown begins.</summary>
    private const float OverviewSeconds = 0.6f;

    private FightFraming _framing = null!;

    /// <summary>What the camera follows, or has followed last.</summary>
    private Transform? _runTarget;

    /// <summary>Whether the wait at the start is over.</summary>
    private bool _hasWait;

    private float _overviewTime;

    /// <summary>The local player's soul, as long as there is one.</summary>
    [NotCloned] public Transform? _targetSphere { get; set; }

    /// <summary>The same soul, for the direction in which it looks.</summary>
    [NotCloned] public ICameraTarget? _controllerSphere { get; set; }

    protected override Transform? FollowedTarget
    {
        get
        {
            _runTarget = _targetSphere.Alive() ?? _target.Alive() ?? _runTarget;
            return _hasWait || UpdateOverview() ? _runTarget : null;
        }
    }

    protected override bool IsFacingKnown => Soul is not null || base.IsFacingKnown;

    protected override bool IsLookRight => Soul?.isLookRightNow ?? base.IsLookRight;

    protected override bool IsRunning => Soul is null && base.IsRunning;

    /// <summary>Far enough for the camera to follow at once.</summary>
    protected override float InitialRunDistance => 5;

    private ICameraTarget? Soul => _controllerSphere is Object obj && obj == null ? null : _controllerSphere;

    public override void JumpToTarget()
    {
        base.JumpToTarget();
        _framing.ResetBorders();
        _hasWait = true;
    }

    /// <summary>Reads again where the level ends.</summary>
    public override void CheckEdge()
    {
        if (GameMgr.ins?.edgebox_gaming.Edges is { } edges)
        {
            Edges = edges;
        }
    }

    protected override void Awake() => _framing = this.FetchComponent<FightFraming>();

    protected override void UpdateFraming(Vector3 target) => _framing.UpdateFollowing(target, Edges.Visible);

    protected override Vector3 KeepInLevel(Vector3 position) => _framing.KeepAllVisible(base.KeepInLevel(position));

    private bool UpdateOverview()
    {
        _overviewTime += Time.deltaTime;
        return _hasWait = _overviewTime >= OverviewSeconds;
    }
}
