namespace EngineApi.EventSystems;

/// <summary>A step from one control to the next by keyboard.</summary>
public class AxisEventData(EventSystem? eventSystem) : BaseEventData(eventSystem)
{
    public Vector2 moveVector { get; set; }

    public MoveDirection moveDir { get; set; } = MoveDirection.None;

    /// <summary>Whether it came from W, A, S or D. A text field that it reaches doesn't start typing, since the next press would be a letter.</summary>
    internal bool isLetterKey { get; set; }
}

public enum MoveDirection
{
    Left = 0,
    Up = 1,
    Right = 2,
    Down = 3,
    None = 4,
}
