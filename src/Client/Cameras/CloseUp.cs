using Client.Core;

namespace Client.Cameras;

/// <summary>
/// Beside <see cref="BattleCameras"/>: comes near to a place for a moment. The cameras stay where they are and only show a part of their view, larger,
/// so that whatever moves them needn't know.
/// </summary>
[ExecutionOrder(5)]
public sealed class CloseUp : SceneSingleton<CloseUp>
{
    /// <summary>Half the height of what is seen then, in units, however much the cameras saw before.</summary>
    private const float HalfHeight = 3.9f;

    /// <summary>Where the place is in the picture: a fighter who stands there is in the middle, with room for a crown and big words above.</summary>
    private static readonly Vector2 s_place = new(0.5f, 0.17f);

    /// <summary>Real seconds from the whole picture to the part.</summary>
    private const float GlideTime = 0.35f;

    /// <summary>Real seconds in which the stage can still be seen, with what has just decided the level.</summary>
    private const float Pause = 0.5f;

    private static readonly Rect s_whole = new(0, 0, 1, 1);

    private readonly List<Camera> _cameras = [];
    private Vector3 _place;
    private double _from;
    private double _until;

    /// <summary>From 0, the whole picture, to 1.</summary>
    public float Nearness { get; private set; }

    public bool IsWanted => Time.unscaledTime < _until;

    /// <summary>Nothing of the stage can be seen behind it.</summary>
    public bool HidesStage => IsWanted && Nearness == 1;

    /// <param name="place">Where the feet are.</param>
    public void Show(Vector3 place, float seconds) =>
        (_place, _from, _until) = (place, Nearness > 0 ? 0 : Time.unscaledTime + Pause, Time.unscaledTime + seconds);

    /// <summary>Until it is told to leave, or the scene ends.</summary>
    public void Stay() => _until = double.PositiveInfinity;

    /// <summary>The same, unless it is on its way back already.</summary>
    public void Prolong()
    {
        if (IsWanted)
        {
            Stay();
        }
    }

    public void Leave() => _until = 0;

    /// <summary>The part of a view that is seen from near. At the sides and above it may reach beyond the view, but not into the depth below.</summary>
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
            // What others lay over the main one's picture belongs to the stage.
            camera.enabled = Nearness == 0 || camera.CompareTag("MainCamera");
            camera.part = s_whole;
            var part = PartAround(camera.WorldToViewportPoint(_place), Math.Min(1, HalfHeight / camera.orthographicSize));
            camera.part = new Rect(Vector2.Lerp(Vector2.zero, part.min, way), Vector2.Lerp(Vector2.one, part.size, way));
        }
    }
}
