using Client.MapEditor;

namespace Client.Presentation;

/// <summary>For those who watch a race, or have finished it.</summary>
public sealed class ParkourCameraSlider : SliderCamera
{
    protected override void Start()
    {
        base.Start();
        if (GetComponent<Follow>() is { } follow)
        {
            follow.enabled = false;
        }
    }

    protected override LevelEdges? EdgesOf(Serializable.Map map) =>
        map.map_parkour is { } race ? new(race.edgebox_right, race.edgebox_left, race.edgebox_down, race.edgebox_up) : null;
}
