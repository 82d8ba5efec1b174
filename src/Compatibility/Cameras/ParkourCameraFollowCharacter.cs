using Client.MapObjects;
using Client.Maps;
using Client.Multiplayer;
using Client.Player;
using Client.Presentation;

namespace Client.Cameras;

/// <summary>
/// The camera of older scenes. It follows a runner faster at larger distances, matches the speed of one who stays ahead, and jumps to one
/// who is out of reach.
/// </summary>
public sealed class ParkourCameraFollowCharacter : ScriptBehaviour, IFollow
{
    private const float MarginZ = 23;
    private const float MarginY = 20;
    private const float Damping = 0.1f;

    private TagPlayerHip? _hip;
    private LevelEdges? _edges;

    /// <summary>Whether the camera moves at the runner's speed, because it can't catch up with them.</summary>
    private bool _isDragMode;

    /// <summary>Grows while the runner is far from the camera, in proportion to their speed.</summary>
    private float _lag;

    private Vector3 _lastGoal;

    public ScriptBehaviour Attach => this;

    public Camera? Camera { get; private set; }

    public void SetHip(TagPlayerHip? hip)
    {
        if (hip == null && FindObjectOfType<PlayerRootScript>() is { } first)
        {
            hip = first.hip;
        }
        this._hip = hip != null ? hip : this._hip;
    }

    public void SetController(PlayerRootScript? fighter)
    {
    }

    public void CheckEdge()
    {
        if (SceneLevelInfo.GetLatestMapInfo()?.CurrentSerializeMap?.map_parkour?.Edges is { } edges)
        {
            _edges = edges;
        }
    }

    /// <summary>Does nothing: the edges are always those of the map.</summary>
    public void SetEdge(IFollowEdgeEnum edge, float value)
    {
    }

    public void SetEnable(bool isEnable) => enabled = isEnable;

    protected override void Start()
    {
        Camera = GetComponent<Camera>();
        if (GetComponent<Follow>() is { } follow)
        {
            follow.enabled = false;
        }
    }

    protected override void FixedUpdate()
    {
        if (_hip == null || _hip.GetComponent<Rigidbody>() is not { } body)
        {
            return;
        }
        var here = transform.position;
        var goal = ClampToLevel(new Vector3(here.x, body.position.y, body.position.z));
        if (IMatch.IsWaitingForLevel)
        {
            transform.position = goal;
            return;
        }
        var offset = goal - here;
        var distance = offset.magnitude;
        if ((offset.y > 7 || distance > 3) && !_isDragMode)
        {
            transform.position = ClampToLevel(here + offset * (Time.fixedDeltaTime * Damping * Math.Min(distance / 3, 1) * distance));
        }
        UpdateDragMode(offset, distance, goal, body.velocity.magnitude);
        _lastGoal = goal;
        if (distance > 35)
        {
            _isDragMode = false;
            transform.position = goal;
        }
    }

    private void UpdateDragMode(Vector3 offset, float distance, Vector3 goal, float speed)
    {
        if (offset.y is >= -5 and <= 8.8f && distance <= 11)
        {
            (_isDragMode, _lag) = (false, 0);
            return;
        }
        _isDragMode = _lag > 0.3f;
        _lag += Time.fixedDeltaTime * speed * 0.125f;
        if (!_isDragMode)
        {
            return;
        }
        if (speed > 10)
        {
            transform.position = ClampToLevel(transform.position + goal - _lastGoal);
        }
        else
        {
            (_isDragMode, _lag) = (false, 0);
        }
    }

    private Vector3 ClampToLevel(Vector3 position)
    {
        if (_edges is not { } edges)
        {
            return position;
        }
        position.y = Math.Max(edges.Down + MarginY, Math.Min(edges.Up - MarginY, position.y));
        position.z = Math.Max(edges.Right + MarginZ, Math.Min(edges.Left - MarginZ, position.z));
        return position;
    }
}
