using Client.Core;
using Client.Match;

namespace Client.Cameras;

/// <summary>What a camera that follows a soul has to know of it.</summary>
public interface ICameraTarget
{
    bool isLookRightNow { get; }
}

/// <summary>Follows the player, or the soul of a dead one, through a wide level. It waits at first, so that the player can look at the level.</summary>
public sealed class WildMileeCamera : FollowCamera
{
    /// <summary>Seconds; short enough for the camera to reach the player before the countdown begins.</summary>
    private const float LookAround = 0.6f;

    private FightFraming _fight = null!;
    private Transform? _runTarget;
    private bool _hasWait;
    private float _exWaitTime;

    /// <summary>The local player's soul while it flies.</summary>
    [NotCopied] public Transform? _targetSphere { get; set; }

    [NotCopied] public ICameraTarget? _controllerSphere { get; set; }

    protected override Transform? Followed
    {
        get
        {
            _runTarget = _targetSphere != null ? _targetSphere : _target != null ? _target : _runTarget;
            return _hasWait || HasWaited() ? _runTarget : null;
        }
    }

    protected override bool HasLook => Soul is not null || base.HasLook;

    protected override bool IsLookRight => Soul?.isLookRightNow ?? base.IsLookRight;

    protected override bool IsRunning => Soul is null && base.IsRunning;

    protected override float FirstWay => 5;

    private ICameraTarget? Soul => _controllerSphere is Object thing && thing == null ? null : _controllerSphere;

    public override void Jump()
    {
        base.Jump();
        _fight.Jump();
        _hasWait = true;
    }

    public override void CheckEdge()
    {
        if (GameMgr.ins?.edgebox_gaming.Edges is { } edges)
        {
            Edges = edges;
        }
    }

    protected override void Awake() => _fight = this.FetchComponent<FightFraming>();

    protected override void Look(Vector3 target) => _fight.LookAfter(target, Edges.Visible);

    protected override Vector3 Keep(Vector3 place) => _fight.Keep(base.Keep(place));

    private bool HasWaited()
    {
        _exWaitTime += Time.deltaTime;
        return _hasWait = _exWaitTime >= LookAround;
    }
}
