namespace EngineApi.EventSystems;

/// <summary>A step from one control to the next.</summary>
public class AxisEventData(EventSystem? eventSystem) : BaseEventData(eventSystem)
{
    public Vector2 moveVector { get; set; }

    public MoveDirection moveDir { get; set; } = MoveDirection.None;

    /// <summary>By W, A, S or D: in a text field the next such step would be typed.</summary>
    internal bool isByLetter { get; set; }
}

public enum MoveDirection
{
    Left = 0,
    Up = 1,
    Right = 2,
    Down = 3,
    None = 4,
}
