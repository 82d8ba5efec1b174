using Client.Core;

namespace Client.Cameras;

/// <summary>
/// Zooms in on a place for a moment; on the same object as <see cref="BattleCameras"/>. The cameras stay where they are and only show a part of their view,
/// enlarged, so that the components that move them needn't take the close-up into account.
/// </summary>
[ExecutionOrder(5)]
public sealed class CloseUp : SceneSingleton<CloseUp>
{
    /// <summary>Half the height of the enlarged part, in units, unless the cameras show even less.</summary>
    private const float HalfHeight = 3.9f;

    /// <summary>Where the feet are on the screen: low, so that there is room for a crown and big letters above the fighter.</summary>
    private static readonly Vector2 s_screenPosition = new(0.5f, 0.17f);

    /// <summary>Real seconds in which the cameras zoom in or out.</summary>
    private const float ZoomTime = 0.35f;

    /// <summary>Real seconds before the cameras zoom in: players should still see the event that has decided the level.</summary>
    private const float StartDelay = 0.5f;

    private static readonly Rect s_fullView = new(0, 0, 1, 1);

    private readonly List<Camera> _cameras = [];
    private Vector3 _position;
    private double _startTime;
    private double _endTime;

    /// <summary>0 for the whole view, 1 for the close-up.</summary>
    public float Progress { get; private set; }

    public bool IsActive => Time.unscaledTime < _endTime;

    /// <summary>Whether the close-up is complete, so that the <see cref="CloseUpBackdrop"/> covers the level.</summary>
    public bool HidesLevel => IsActive && Progress == 1;

    /// <param name="position">Where the feet are.</param>
    public void Show(Vector3 position, float seconds) =>
        (_position, _startTime, _endTime) = (position, Progress > 0 ? 0 : Time.unscaledTime + StartDelay, Time.unscaledTime + seconds);

    /// <summary>Keeps the close-up until <see cref="Leave"/> is called, or the scene ends.</summary>
    public void Stay() => _endTime = double.PositiveInfinity;

    /// <summary>Keeps the close-up unless the cameras are already zooming out.</summary>
    public void StayIfActive()
    {
        if (IsActive)
        {
            Stay();
        }
    }

    public void Leave() => _endTime = 0;

    /// <summary>The part of a view that a close-up shows. It may reach beyond the view at the sides and above, but not below.</summary>
    internal static Rect GetViewRect(Vector2 position, float size) =>
        new(position.x - s_screenPosition.x * size, Math.Max(0, position.y - s_screenPosition.y * size), size, size);

    protected override void LateUpdate()
    {
        if (Progress == 0 && (!IsActive || Time.unscaledTime < _startTime))
        {
            return;
        }
        Progress = Mathf.MoveTowards(Progress, IsActive ? 1 : 0, Time.unscaledDeltaTime / ZoomTime);
        var progress = Easing.Evaluate(Ease.InOutQuad, Progress);
        GetComponentsInChildren(false, _cameras);
        foreach (var camera in _cameras)
        {
            // Other cameras only add parts of the level to the main camera's image.
            camera.enabled = Progress == 0 || camera.CompareTag("MainCamera");
            camera.visiblePart = s_fullView;
            var part = GetViewRect(camera.WorldToViewportPoint(_position), Math.Min(1, HalfHeight / camera.orthographicSize));
            camera.visiblePart = new Rect(Vector2.Lerp(Vector2.zero, part.min, progress), Vector2.Lerp(Vector2.one, part.size, progress));
        }
    }
}
