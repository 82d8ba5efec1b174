using Client.Maps;
using Client.Presentation;

namespace Client.Cameras;

/// <summary>For those who watch a race, or have finished it.</summary>
public sealed class ParkourCameraSlider : SliderCamera
{
    protected override void Start()
    {
        if (GetComponent<Follow>() is { } follow)
        {
            follow.enabled = false;
        }
    }

    protected override LevelEdges? EdgesOf(Serializable.Map map) => map.map_parkour?.Edges;
}
