using Client.Core;
using Client.Maps;

namespace Client.MapEditor;

/// <summary>On the editor's camera: moves the view over the map, and zooms it.</summary>
public sealed class EditorView : SceneSingleton<EditorView>
{
    private const float MinSize = 3;
    private const float MaxSize = 60;

    /// <summary>How far beyond the edges of the map the middle of the view can go.</summary>
    private const float Overscroll = 5;

    /// <summary>The size of the view relative to the part to be shown, since toolbars cover its top and, even more, its bottom.</summary>
    private const float MarginFactor = 1.5f;

    /// <summary>How far the middle of the shown part is above that of the view, as a fraction of <see cref="Size"/>.</summary>
    private const float CenterOffset = 0.113f;

    private Camera _camera = null!;

    /// <summary>Half the height that can be seen.</summary>
    public float Size => _camera.orthographicSize;

    /// <summary>The point of the map under a point of the window.</summary>
    public Vector3 ToMap(Vector2 screen) => _camera.ScreenToWorldPoint(new Vector3(screen.x, screen.y, 0)) with { x = 0 };

    public Vector2 ToScreen(Vector3 position) => _camera.WorldToScreenPoint(position);

    /// <summary>Shows the part where players begin to build.</summary>
    public void ShowArena() => Show(EditorEdges.Arena);

    public void ShowEntireMap() => Show(EditorEdges.PartVisibleInMatch);

    public bool Shows(LevelEdge edge)
    {
        var (edges, eye) = (EditorEdges.PartVisibleInMatch, transform.position);
        return edge switch
        {
            LevelEdge.Left => Math.Abs(edges.Left - eye.z) < Size * _camera.aspect,
            LevelEdge.Right => Math.Abs(edges.Right - eye.z) < Size * _camera.aspect,
            LevelEdge.Up => Math.Abs(edges.Up - eye.y) < Size,
            _ => Math.Abs(edges.Down - eye.y) < Size,
        };
    }

    /// <summary>Moves to pieces that have changed, unless a part of them can be seen.</summary>
    public void ScrollTo(IEnumerable<Bounds> pieces)
    {
        var middle = transform.position + new Vector3(0, CenterOffset * Size, 0);
        var offsets = pieces.Select(piece => piece.ClosestPoint(middle)).Where(EditorEdges.Contains).Select(position => position - middle).ToArray();
        if (offsets.Length > 0 && !offsets.Any(offset => Math.Abs(offset.y) < Size / MarginFactor && Math.Abs(offset.z) < Size * _camera.aspect))
        {
            Move(offsets[0] with { x = 0 });
        }
    }

    /// <summary>Zooms; what is under the pointer stays there.</summary>
    public void Zoom(Vector2 screen, float factor)
    {
        var before = ToMap(screen);
        _camera.orthographicSize = Math.Clamp(Size * factor, MinSize, Math.Max(MaxSize, GetSize(EditorEdges.PartVisibleInMatch)));
        Move(before - ToMap(screen));
    }

    public void Move(Vector3 offset)
    {
        var edges = MapEditorStroageData.Edges;
        var position = transform.position + offset;
        transform.position = new Vector3(
            position.x, Math.Clamp(position.y, edges.Down - Overscroll, edges.Up + Overscroll),
            Math.Clamp(position.z, edges.Right - Overscroll, edges.Left + Overscroll));
    }

    private float GetSize(LevelEdges part) => MarginFactor * Math.Max(part.Up - part.Down, (part.Left - part.Right) / _camera.aspect) / 2;

    /// <summary>Fits a part of the map between the toolbars.</summary>
    private void Show(LevelEdges part)
    {
        _camera.orthographicSize = GetSize(part);
        transform.position = new Vector3(transform.position.x, (part.Up + part.Down) / 2 - CenterOffset * Size, (part.Left + part.Right) / 2);
    }

    protected override void Awake()
    {
        base.Awake();
        _camera = GetComponent<Camera>()!;
        ShowArena();
        if (EditedMap.Current?.View is var (position, size))
        {
            (transform.position, _camera.orthographicSize) = (position, size);
        }
    }

    protected override void OnDestroy()
    {
        base.OnDestroy();
        if (EditedMap.Current is { } map)
        {
            map.View = (transform.position, Size);
        }
    }
}
