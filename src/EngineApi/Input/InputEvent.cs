namespace EngineApi;

internal enum InputEventKind
{
    KeyDown,
    KeyUp,
    MouseMove,
    Scroll,
    FingerDown,
    FingerMove,
    FingerUp,
    Text,
}

/// <summary>A single event of an input device.</summary>
/// <param name="Code">A key, a finger or a character.</param>
/// <param name="Position">The position of the mouse or finger; for <see cref="InputEventKind.Scroll"/> the amount.</param>
internal readonly record struct InputEvent(InputEventKind Kind, int Code = 0, Vector2 Position = default);
