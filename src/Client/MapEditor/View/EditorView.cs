using Client.Core;
using Client.Maps;

namespace Client.MapEditor;

/// <summary>On the editor's camera: shows a part of the map, large or small.</summary>
public sealed class EditorView : SceneSingleton<EditorView>
{
    private const float Closest = 3;
    private const float Farthest = 60;

    /// <summary>So much of the view always shows the map, however far one drags it.</summary>
    private const float Border = 5;

    private Camera _camera = null!;
    private (Vector3 Place, float Size) _home;

    /// <summary>Half the height that can be seen.</summary>
    public float Size => _camera.orthographicSize;

    /// <summary>The point of the map under a point of the window.</summary>
    public Vector3 ToMap(Vector2 screen) => _camera.ScreenToWorldPoint(new Vector3(screen.x, screen.y, 0)) with { x = 0 };

    public Vector2 ToScreen(Vector3 place) => _camera.WorldToScreenPoint(place);

    /// <summary>All that the fighters' camera sees, between the tools.</summary>
    public void ShowWhole()
    {
        _camera.orthographicSize = _home.Size;
        transform.position = _home.Place;
    }

    /// <summary>What is under the pointer stays there.</summary>
    public void Zoom(Vector2 screen, float factor)
    {
        var before = ToMap(screen);
        _camera.orthographicSize = Math.Clamp(_camera.orthographicSize * factor, Closest, Farthest);
        Move(before - ToMap(screen));
    }

    public void Move(Vector3 way)
    {
        var edges = MapEditorStroageData.Edges;
        var place = transform.position + way;
        transform.position = new Vector3(
            place.x, Math.Clamp(place.y, edges.Down - Border, edges.Up + Border), Math.Clamp(place.z, edges.Right - Border, edges.Left + Border));
    }

    protected override void Awake()
    {
        base.Awake();
        _camera = GetComponent<Camera>()!;
        _home = (transform.position, Size);
        if (EditedMap.Current?.View is var (place, size))
        {
            (transform.position, _camera.orthographicSize) = (place, size);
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
