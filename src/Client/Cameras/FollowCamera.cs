using Client.Maps;
using Client.Player;
using Client.Presentation;

namespace Client.Cameras;

/// <summary>
/// Follows a running character and looks a little ahead, but ignores small steps to and fro. The camera moves in physics steps, as characters do.
/// </summary>
[RequireComponent(typeof(Camera))]
public abstract class FollowCamera : ScriptBehaviour, IFollow
{
    /// <summary>How far ahead of a running fighter the view is.</summary>
    private const float LookAheadDistance = 2;

    /// <summary>Seconds in which the distance ahead changes: otherwise a key that is only tapped would jerk the view.</summary>
    private const float LookAheadTime = 0.25f;

    /// <summary>How far a fighter has to run after a turn until the camera follows.</summary>
    private const float MinValueZ = 2;

    /// <summary>The camera follows its target up or down only beyond this distance, so not in small jumps.</summary>
    private const float MinValueY = 2;

    private const float SmoothTimeZ = 0.3f;
    private const float SmoothTimeY = 0.4f;

    /// <summary>Used while the camera moves to where a dead runner will be revived, so that it arrives before the runner.</summary>
    private const float RespawnSmoothTime = 0.12f;

    private Vector3 _lastTargetPosition;

    /// <summary>Despite its name, the camera's x. The target is at x = 0.</summary>
    private float _offsetZ;

    private float _currentVelocityZ;
    private float _currentVelocityY;
    private float _lookAhead;
    private int _lastLook;

    /// <summary>How far the target has run since it last turned around.</summary>
    private float _sideMoveDelta;

    private Vector3 _shake;
    private Vector3? _respawnPosition;
    private bool _jumpToTargetRequested;

    public ScriptBehaviour Attach => this;

    public Camera? Camera { get; private set; }

    /// <summary>Where the level ends.</summary>
    protected LevelEdges Edges { get; set; }

    protected Transform? _target { get; private set; }

    /// <summary>The fighter whom the camera follows.</summary>
    protected PlayerRootScript? _controller { get; private set; }

    /// <summary>The object that the camera currently follows; null while it should stay where it is.</summary>
    protected virtual Transform? FollowedTarget => _target;

    protected virtual bool IsLookRight => _controller != null && _controller.isLookRightNow;

    /// <summary>A fighter on the move is shown off center, with room ahead; one who stands is in the middle.</summary>
    protected virtual bool IsRunning => _controller == null || _controller.info == null || _controller.info.stepStatus != 0;

    protected virtual bool IsFacingKnown => _controller != null;

    /// <summary>The run distance with which the camera starts, so that it follows sooner.</summary>
    protected virtual float InitialRunDistance => 0;

    public void SetHip(TagPlayerHip? hip)
    {
        if (hip == null)
        {
            _controller = FindObjectOfType<PlayerRootScript>();
            hip = _controller == null ? null : _controller.hip;
        }
        if (hip != null)
        {
            _target = hip.transform;
        }
        if (_target != null)
        {
            _lastTargetPosition = _target.position;
            _offsetZ = transform.position.x - _target.position.x;
        }
    }

    public void SetController(PlayerRootScript? fighter) => _controller = fighter;

    /// <summary>Moves the camera ahead to where a dead fighter will be revived, so that the player already sees the surroundings by then.</summary>
    public void PrepareRespawn(Vector3 position) => _respawnPosition = position;

    /// <summary>Moves the camera to its target with the next physics step, instead of gliding there.</summary>
    public virtual void JumpToTarget() => _jumpToTargetRequested = true;

    public abstract void CheckEdge();

    public void SetEdge(IFollowEdgeEnum edge, float value) => Edges = edge switch
    {
        IFollowEdgeEnum.Left => Edges with { Left = value },
        IFollowEdgeEnum.Right => Edges with { Right = value },
        IFollowEdgeEnum.Down => Edges with { Down = value },
        // The upper edge can't be set.
        _ => Edges,
    };

    public void SetEnable(bool isEnable) => enabled = isEnable;

    /// <summary>Called in each physics step with the target's position.</summary>
    protected virtual void UpdateFraming(Vector3 target)
    {
    }

    /// <summary>The nearest position from which the camera shows everything it has to, and nothing beyond the level.</summary>
    protected virtual Vector3 KeepInLevel(Vector3 position) => Camera.Alive() is { orthographic: true } view ? Edges.Clamp(position, view) : position;

    protected override void Start()
    {
        Camera = GetComponent<Camera>();
        if (GetComponent<Follow>() is { } follow)
        {
            follow.enabled = false;
        }
    }

    protected override void OnEnable()
    {
        transform.isSmoothed = true;
        PlayerRootScript.SelfChanged += OnSelfChanged;
        // A spectator may have got a character meanwhile.
        OnSelfChanged(PlayerRootScript.self);
    }

    protected override void OnDisable()
    {
        transform.isSmoothed = false;
        PlayerRootScript.SelfChanged -= OnSelfChanged;
    }

    protected override void FixedUpdate()
    {
        if (_controller == null || !_controller.info.isNotAlive)
        {
            _respawnPosition = null;
        }
        if (FollowedTarget.Alive() is { } target)
        {
            MoveTowards(_respawnPosition ?? target.position);
        }
    }

    /// <summary>Switches to the local player's new character. Without one, the camera keeps its target.</summary>
    private void OnSelfChanged(PlayerRootScript? fighter)
    {
        if (fighter != null)
        {
            SetController(fighter);
            SetHip(fighter.hip);
        }
    }

    private void MoveTowards(Vector3 target)
    {
        UpdateFraming(target);
        UpdateRunDirection(target);
        if (_jumpToTargetRequested)
        {
            _jumpToTargetRequested = false;
            Camera!.exactPosition = KeepInLevel(target with { x = _offsetZ });
        }
        var here = Camera!.exactPosition - _shake;
        var goal = target;
        if (Math.Abs(target.y - here.y) <= MinValueY)
        {
            goal.y = here.y;
        }
        // Looks ahead by the facing, not by the speed, since each landing slows runners down for a moment. z decreases to the right.
        _lookAhead = Mathf.Lerp(_lookAhead, IsRunning ? -_lastLook * LookAheadDistance : 0, Time.deltaTime / LookAheadTime);
        // After a turn, the camera waits until the fighter has run a little.
        goal.z = IsRunning && _sideMoveDelta <= MinValueZ ? here.z : target.z + _lookAhead;
        // Limits the goal as well, so that the camera slows down before the end of the level and doesn't stop abruptly.
        goal = KeepInLevel(goal);
        var smoothPos = KeepInLevel(new Vector3(
            _offsetZ,
            Mathf.SmoothDamp(here.y, goal.y, ref _currentVelocityY, SmoothTimeY),
            Mathf.SmoothDamp(here.z, goal.z, ref _currentVelocityZ, _respawnPosition is null ? SmoothTimeZ : RespawnSmoothTime)));
        _shake = ScreenShocker.Offset;
        Camera.exactPosition = smoothPos + _shake;
        _lastTargetPosition = target;
    }

    private void UpdateRunDirection(Vector3 target)
    {
        if (!IsFacingKnown)
        {
            _sideMoveDelta = 0;
            return;
        }
        var look = IsLookRight ? 1 : -1;
        if (look == _lastLook)
        {
            _sideMoveDelta += Math.Abs(target.z - _lastTargetPosition.z);
            return;
        }
        _sideMoveDelta = _lastLook == 0 ? InitialRunDistance : 0;
        _lastLook = look;
    }
}
