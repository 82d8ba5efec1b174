using System.Collections;
using Client.MapObjects;
using Client.Maps;

namespace Client.Cameras;

/// <summary>Lets a spectator drag the view through the level.</summary>
public abstract class DraggableCamera : ScriptBehaviour
{
    /// <summary>How far the limits lie beyond the level's edges. The middle of the view stays inside them by the view's full width and height.</summary>
    private const float MarginX = 13;
    private const float MarginY = 5;

    /// <summary>Units for each pixel that the finger moves.</summary>
    private const float UnitsPerPixel = 0.02f;

    /// <summary>The longest time for which the view glides on, in seconds.</summary>
    private const float MaxGlideSeconds = 3;

    /// <summary>The speed that a glide loses per second.</summary>
    private const float GlideDeceleration = 0.01f;

    /// <summary>Half the height of the view at its nearest and farthest.</summary>
    private const float MinHalfHeight = 5;
    private const float MaxHalfHeight = 15;

    private LevelEdges? _limits;
    private AutoFixedCameraSize? _autoSize;

    public Camera camera { get; private set; } = null!;

    /// <summary>Room above and below that is kept in addition to the view's own height.</summary>
    protected virtual float ExtraHeight => 0;

    private Vector2 ViewSize => new(2 * camera.orthographicSize * camera.aspect, 2 * camera.orthographicSize + ExtraHeight);

    /// <summary>Reads the level's edges; until then the view can't be dragged.</summary>
    public void CheckEdge()
    {
        if (SceneLevelInfo.GetLatestMapInfo()?.CurrentSerializeMap is { } map && GetEdges(map) is { } area)
        {
            _limits = new LevelEdges(area.Right - MarginX, area.Left + MarginX, area.Down - MarginY, area.Up + MarginY);
        }
    }

    /// <summary>Moves the view so that the scene follows the finger.</summary>
    public void Slide(Vector2 pixels) => Slide(pixels.x * UnitsPerPixel, pixels.y * UnitsPerPixel);

    public void Slide(float dx, float dy)
    {
        if (_limits is not { } area)
        {
            return;
        }
        // Above a share of 1, the view is larger than an ordinary level. Then it may still move as far as at 1.
        var view = ViewSize / Math.Max(1, _autoSize.Alive()?.Share ?? 1);
        var position = transform.position;
        position.z = StepWithinLimits(position.z, dx, area.Right + view.x, area.Left - view.x);
        position.y = StepWithinLimits(position.y, -dy, area.Down + view.y, area.Up - view.y);
        transform.position = position;
    }

    /// <summary>A coroutine that lets the view glide on until the next touch, at most for <see cref="MaxGlideSeconds"/>.</summary>
    public IEnumerator RunSliderAction(float dx, float dy, float speed)
    {
        for (var time = 0f; time < MaxGlideSeconds && speed >= 0; time += Time.deltaTime)
        {
            yield return new WaitForEndOfFrame();
            speed -= Time.deltaTime * GlideDeceleration;
            Slide(Time.deltaTime * speed * dx, Time.deltaTime * speed * dy);
        }
    }

    /// <summary>Lets the view glide on in the direction of a drag, as far in each second as the drag was long.</summary>
    public void StartAutoSlide(Vector2 origin, Vector2 ended)
    {
        StopAllCoroutines();
        var offset = (ended - origin) * UnitsPerPixel;
        StartCoroutine(RunSliderAction(offset.x, offset.y, 1));
    }

    /// <summary>Moves the view so that its right border is at this z.</summary>
    public void SetPosX(float right)
    {
        var position = transform.position;
        transform.position = new Vector3(position.x, position.y, right + ViewSize.x / 2);
    }

    /// <summary>Moves the view so that its lower border, or the extra room below it, is at this y.</summary>
    public void SetPosY(float bottom)
    {
        var position = transform.position;
        transform.position = new Vector3(position.x, bottom + ViewSize.y / 2, position.z);
    }

    /// <summary>Reduces half the view's height by this number of units.</summary>
    public void ZoomIn(float delta) => camera.orthographicSize = Mathf.Clamp(camera.orthographicSize - delta, MinHalfHeight, MaxHalfHeight);

    public void ZoomOut(float delta) => ZoomIn(-delta);

    protected abstract LevelEdges? GetEdges(Serializable.Map map);

    protected override void Awake() => (camera, _autoSize) = (GetComponent<Camera>()!, GetComponent<AutoFixedCameraSize>());

    protected override void Update()
    {
        if (_limits is null)
        {
            CheckEdge();
        }
        if (Input.touchCount > 0)
        {
            var touch = Input.GetTouch(0);
            if (touch.phase == TouchPhase.Began)
            {
                OnTouch(touch);
                StopAllCoroutines();
            }
            Slide(touch.deltaPosition);
        }
    }

    protected virtual void OnTouch(Touch touch)
    {
    }

    /// <summary>Returns the new coordinate. Beyond the limits only steps back are allowed.</summary>
    private static float StepWithinLimits(float from, float by, float lowest, float highest) =>
        by > 0 && from + by > highest || by < 0 && from + by < lowest ? from : from + by;
}
