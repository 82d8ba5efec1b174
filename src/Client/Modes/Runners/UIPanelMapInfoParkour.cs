using Client.Core;
using Client.Maps;

namespace Client.Modes;

/// <summary>Marks the edges of a map while its builder tests it.</summary>
public sealed class UIPanelMapInfoParkour : SceneSingleton<UIPanelMapInfoParkour>
{
    /// <summary>Shows the size of a screen to whoever edits the scene file. The game removes it.</summary>
    public GameObject? _panel;

    /// <summary>Has a mark for each side.</summary>
    public GameObject? obj_MapEdge;

    /// <summary>Puts the marks where the map in the editor ends.</summary>
    public void Reset()
    {
        var edges = MapEditorStroageData.Edges;
        SetPosition("left", position => position with { z = edges.Left });
        SetPosition("right", position => position with { z = edges.Right });
        SetPosition("down", position => position with { y = edges.Down });
        SetPosition("up", position => position with { y = edges.Up });
    }

    protected override void Start() => DestroyImmediate(_panel);

    private void SetPosition(string side, Func<Vector3, Vector3> move)
    {
        if (obj_MapEdge.Alive()?.transform.Find(side) is { } mark)
        {
            mark.position = move(mark.position);
        }
    }
}
