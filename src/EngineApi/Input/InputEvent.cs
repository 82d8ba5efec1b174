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

/// <summary>A single event of an input device. The code is a key, a finger or a character.</summary>
internal readonly record struct InputEvent(InputEventKind Kind, int Code = 0, Vector2 Position = default);
