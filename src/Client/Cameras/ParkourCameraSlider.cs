using Client.Maps;
using Client.Presentation;

namespace Client.Cameras;

/// <summary>Lets players who watch a race, or have finished it, drag the view.</summary>
public sealed class ParkourCameraSlider : DraggableCamera
{
    protected override void Start()
    {
        if (GetComponent<Follow>() is { } follow)
        {
            follow.enabled = false;
        }
    }

    protected override LevelEdges? GetEdges(Serializable.Map map) => map.map_parkour?.Edges;
}
