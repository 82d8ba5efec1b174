namespace EngineApi.EventSystems;

/// <summary>A step from one control to the next by keyboard.</summary>
public class AxisEventData(EventSystem? eventSystem) : BaseEventData(eventSystem)
{
    public Vector2 moveVector { get; set; }

    public MoveDirection moveDir { get; set; } = MoveDirection.None;

    /// <summary>Whether the key was W, A, S or D. It selects a text field without editing it: otherwise the next such key would type a letter.</summary>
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
