using Client.Player;

namespace Client.Cameras;

public enum IFollowEdgeEnum
{
    Left = 0,
    Right = 1,
    Up = 2,
    Down = 3,
}

/// <summary>A camera that follows a character through a level that is larger than the view.</summary>
public interface IFollow
{
    /// <summary>The component itself.</summary>
    ScriptBehaviour Attach { get; }

    Camera? Camera { get; }

    /// <summary>Sets the hip to follow; null selects the first character that is found.</summary>
    void SetHip(TagPlayerHip? hip);

    /// <summary>Sets the fighter to whom the hip belongs. The camera may show more of the side to which they run.</summary>
    void SetController(PlayerRootScript? fighter);

    /// <summary>Reads again where the level ends.</summary>
    void CheckEdge();

    void SetEdge(IFollowEdgeEnum edge, float value);

    void SetEnable(bool isEnable);
}
