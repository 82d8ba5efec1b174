using Client.MapObjects;

namespace Client.Cameras;

/// <summary>Follows a runner through a race, within the edges of its map.</summary>
public sealed class ParkouCamera : FollowCamera
{
    public override void CheckEdge()
    {
        if (SceneLevelInfo.GetLatestMapInfo()?.CurrentSerializeMap?.map_parkour?.Edges is { } edges)
        {
            Edges = edges;
        }
    }
}
