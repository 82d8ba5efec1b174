using Client.Core;

namespace Client.Cameras;

/// <summary>
/// Beside <see cref="BattleCameras"/>: zooms in on a place for a moment. The cameras stay where they are and only show a part of their view, enlarged, so that
/// the components that move them needn't know.
/// </summary>
[ExecutionOrder(5)]
public sealed class CloseUp : SceneSingleton<CloseUp>
{
    /// <summary>Half the height of that part, in units, however much the cameras showed before.</summary>
    private const float HalfHeight = 3.9f;

    /// <summary>Where the place is on the screen: a fighter who stands there is in the middle, with room for a crown and big letters above.</summary>
    private static readonly Vector2 s_place = new(0.5f, 0.17f);

    /// <summary>Real seconds from the whole view to the part.</summary>
    private const float GlideTime = 0.35f;

    /// <summary>Real seconds before that in which the level can still be seen, with what has just decided it.</summary>
    private const float Pause = 0.5f;

    private static readonly Rect s_whole = new(0, 0, 1, 1);

    private readonly List<Camera> _cameras = [];
    private Vector3 _place;
    private double _from;
    private double _until;

    /// <summary>From 0, the whole view, to 1.</summary>
    public float Nearness { get; private set; }

    public bool IsWanted => Time.unscaledTime < _until;

    /// <summary>Nothing of the level can be seen behind the close-up.</summary>
    public bool HidesStage => IsWanted && Nearness == 1;

    /// <param name="place">Where the feet are.</param>
    public void Show(Vector3 place, float seconds) =>
        (_place, _from, _until) = (place, Nearness > 0 ? 0 : Time.unscaledTime + Pause, Time.unscaledTime + seconds);

    /// <summary>Keeps the close-up until <see cref="Leave"/> is called, or the scene ends.</summary>
    public void Stay() => _until = double.PositiveInfinity;

    /// <summary>The same, unless the view is already on its way back.</summary>
    public void Prolong()
    {
        if (IsWanted)
        {
            Stay();
        }
    }

    public void Leave() => _until = 0;

    /// <summary>The part of a view that a close-up shows. It may reach beyond the view at the sides and above, but not below.</summary>
    internal static Rect PartAround(Vector2 place, float size) =>
        new(place.x - s_place.x * size, Math.Max(0, place.y - s_place.y * size), size, size);

    protected override void LateUpdate()
    {
        if (Nearness == 0 && (!IsWanted || Time.unscaledTime < _from))
        {
            return;
        }
        Nearness = Mathf.MoveTowards(Nearness, IsWanted ? 1 : 0, Time.unscaledDeltaTime / GlideTime);
        var way = Easing.Evaluate(Ease.InOutQuad, Nearness);
        GetComponentsInChildren(false, _cameras);
        foreach (var camera in _cameras)
        {
            // What the other cameras draw over the main one's image belongs to the level.
            camera.enabled = Nearness == 0 || camera.CompareTag("MainCamera");
            camera.part = s_whole;
            var part = PartAround(camera.WorldToViewportPoint(_place), Math.Min(1, HalfHeight / camera.orthographicSize));
            camera.part = new Rect(Vector2.Lerp(Vector2.zero, part.min, way), Vector2.Lerp(Vector2.one, part.size, way));
        }
    }
}
