using Client.MapObjects;
using Client.Player;

namespace Client.Presentation;

/// <summary>
/// For scenes that have it on their camera: follows a runner ever faster the farther he gets away, goes along with him when he keeps being
/// too fast, and jumps after him when he is out of reach.
/// </summary>
public sealed class ParkourCameraFollowCharacter : ScriptBehaviour, IFollow
{
    private const float MAX_Z = 23;
    private const float MAX_Y = 20;
    private const float damping = 0.1f;

    private TagPlayerHip? hip;
    private LevelEdges? _edges;
    private bool is_drag_mode;

    /// <summary>Grows while he is too fast.</summary>
    private float dis_b_time;

    private Vector3 las_vev;

    public ScriptBehaviour Attach => this;

    public Camera? Camera { get; private set; }

    public void SetHip(TagPlayerHip? hip)
    {
        if (hip == null && FindObjectOfType<PlayerRootScript>() is { } first)
        {
            hip = first.hip;
        }
        this.hip = hip != null ? hip : this.hip;
    }

    public void SetController(PlayerRootScript? controller)
    {
    }

    public void CheckEdge()
    {
        if (SceneLevelInfo.GetLatestMapInfo()?.CurrentSerializeMap?.map_parkour?.Edges is { } edges)
        {
            _edges = edges;
        }
    }

    /// <summary>Its edges are always those of the map.</summary>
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
        if (hip == null || hip.GetComponent<Rigidbody>() is not { } body)
        {
            return;
        }
        var here = transform.position;
        var goal = WithinLevel(new Vector3(here.x, body.position.y, body.position.z));
        if (ILevelHost.IsWaiting)
        {
            transform.position = goal;
            return;
        }
        var way = goal - here;
        var distance = way.magnitude;
        if ((way.y > 7 || distance > 3) && !is_drag_mode)
        {
            transform.position = WithinLevel(here + way * (Time.fixedDeltaTime * damping * Math.Min(distance / 3, 1) * distance));
        }
        GoAlong(way, distance, goal, body.velocity.magnitude);
        las_vev = goal;
        if (distance > 35)
        {
            is_drag_mode = false;
            transform.position = goal;
        }
    }

    private void GoAlong(Vector3 way, float distance, Vector3 goal, float speed)
    {
        if (way.y is >= -5 and <= 8.8f && distance <= 11)
        {
            (is_drag_mode, dis_b_time) = (false, 0);
            return;
        }
        is_drag_mode = dis_b_time > 0.3f;
        dis_b_time += Time.fixedDeltaTime * speed * 0.125f;
        if (!is_drag_mode)
        {
            return;
        }
        if (speed > 10)
        {
            transform.position = WithinLevel(transform.position + goal - las_vev);
        }
        else
        {
            (is_drag_mode, dis_b_time) = (false, 0);
        }
    }

    private Vector3 WithinLevel(Vector3 place)
    {
        if (_edges is not { } edges)
        {
            return place;
        }
        place.y = Math.Max(edges.Down + MAX_Y, Math.Min(edges.Up - MAX_Y, place.y));
        place.z = Math.Max(edges.Right + MAX_Z, Math.Min(edges.Left - MAX_Z, place.z));
        return place;
    }
}
