using Client.Player;

namespace Client.Modes;

/// <summary>
/// The camera of scenes in which players walk about, such as the town. It shows the whole scene if the window is wide enough. Otherwise it follows the player's
/// fighter, looks ahead in the direction in which they run, and stops at the ends.
/// </summary>
public sealed class StrollCamera : ScriptBehaviour
{
    private const float LookAhead = 0.35f;

    /// <summary>Half the width that is visible even in narrow windows: players who arrive in town can see the whole PLAY sign.</summary>
    private const float MinHalfWidth = 12.8f;

    /// <summary>
    /// The distance from its target at which the camera comes to rest. It only moves again at a greater one, since fighters who stand still sway a little.
    /// </summary>
    private const float StopDistance = 0.01f;
    private const float StartDistance = 0.05f;

    private Camera? _camera;
    private float _size;
    private bool _isStill;

    /// <summary>Seconds until the camera has nearly reached its target.</summary>
    public float lag = 0.5f;

    /// <summary>The ends of the scenery. Scripts may move them.</summary>
    public Transform? LeftEnd;
    public Transform? RightEnd;

    /// <summary>The camera's height when the fighter is on the ground, and the greatest height to which it follows them.</summary>
    public Vector2 heights = new(4, 9);

    protected override void Awake()
    {
        _camera = GetComponent<Camera>()!;
        _size = _camera.orthographicSize;
    }

    protected override void LateUpdate()
    {
        if (PlayerRootScript.self is not { } fighter || fighter.info.isNotAlive)
        {
            return;
        }
        _camera!.orthographicSize = Math.Max(_size, MinHalfWidth / _camera.aspect);
        var body = fighter.hipRig;
        var wanted = new Vector3(transform.position.x,
            Math.Clamp(body.position.y + 1, heights.x, heights.y),
            ClampToEnds(body.position.z + body.velocity.z * LookAhead));
        _isStill = (wanted - _camera.exactPosition).magnitude < (_isStill ? StartDistance : StopDistance);
        if (!_isStill)
        {
            _camera.exactPosition = Vector3.Lerp(_camera.exactPosition, wanted, 1 - MathF.Exp(-3 * Time.deltaTime / lag));
        }
    }

    private float ClampToEnds(float wanted)
    {
        if (LeftEnd == null || RightEnd == null)
        {
            return wanted;
        }
        var (from, to) = (RightEnd.position.z, LeftEnd.position.z);
        var half = _camera!.orthographicSize * _camera.aspect;
        return to - from <= 2 * half ? (from + to) / 2 : Math.Clamp(wanted, from + half, to - half);
    }
}
