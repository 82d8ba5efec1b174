using Client.MapObjects;
using Client.MapEditor;

namespace Client.Presentation;

/// <summary>Lets somebody who only watches drag the view through the level.</summary>
public abstract class SliderCamera : ScriptBehaviour
{
    /// <summary>How far beyond the level one can look.</summary>
    private const float EXT_X = 13;
    private const float EXT_Y = 5;

    /// <summary>Units for each pixel that the finger moves.</summary>
    private const float factor_slider = 0.02f;

    private LevelEdges? _edges;

    public Camera camera { get; private set; } = null!;

    /// <summary>Room that it keeps above and below beside the view's own height.</summary>
    protected virtual float SpareHeight => 0;

    /// <summary>Reads where the level ends; until then nothing moves.</summary>
    public void CheckEdge()
    {
        if (SceneLevelInfo.GetLatestMapInfo()?.CurrentSerializeMap is { } map && EdgesOf(map) is { } edges)
        {
            _edges = new LevelEdges(edges.Right - EXT_X, edges.Left + EXT_X, edges.Down - EXT_Y, edges.Up + EXT_Y);
        }
    }

    /// <summary>The scene goes along with the finger.</summary>
    public void Slide(Vector2 pixels) => Slide(pixels.x * factor_slider, pixels.y * factor_slider);

    public void Slide(float dx, float dy)
    {
        if (_edges is not { } edges)
        {
            return;
        }
        var height = 2 * camera.orthographicSize;
        var width = height * camera.aspect;
        height += SpareHeight;
        var place = transform.position;
        place.z = Move(place.z, dx, edges.Right + width, edges.Left - width);
        place.y = Move(place.y, -dy, edges.Down + height, edges.Up - height);
        transform.position = place;
    }

    protected abstract LevelEdges? EdgesOf(Serializable.Map map);

    protected override void Start() => camera = GetComponent<Camera>()!;

    protected override void Update()
    {
        if (_edges is null)
        {
            CheckEdge();
        }
        if (Input.touchCount > 0)
        {
            var touch = Input.GetTouch(0);
            if (touch.phase == TouchPhase.Began)
            {
                OnTouch(touch);
            }
            Slide(touch.deltaPosition);
        }
    }

    protected virtual void OnTouch(Touch touch)
    {
    }

    /// <summary>A step beyond the limit isn't made; one back from beyond it is.</summary>
    private static float Move(float from, float by, float lowest, float highest) =>
        by > 0 && from + by > highest || by < 0 && from + by < lowest ? from : from + by;
}
