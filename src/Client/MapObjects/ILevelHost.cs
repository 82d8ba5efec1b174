using Client.Presentation;

namespace Client.MapObjects;

/// <summary>What a level asks of the match that it is played in.</summary>
public interface ILevelHost
{
    EdgeBoxGaming edgebox_gaming { get; }

    /// <summary>The background of the level that is played now.</summary>
    SceneLevelBackwardsRenderer? backGround { set; }

    /// <summary>The edges have moved: cameras look at them again.</summary>
    void ResetCameraEdge();
}
