/*
 * Names the kinds of events by fixed numbers, and the modifier keys as bits that one value can
 * combine.
 */
namespace EngineApi;

/// <summary>The kinds of <see cref="Event"/>.</summary>
public enum EventType
{
    MouseDown = 0,
    MouseUp = 1,
    MouseMove = 2,
    MouseDrag = 3,
    KeyDown = 4,
    KeyUp = 5,
    ScrollWheel = 6,
    Repaint = 7,
    Layout = 8,
    DragUpdated = 9,
    DragPerform = 10,
    Ignore = 11,

    /// <summary>The event has been handled.</summary>
    Used = 12,

    ValidateCommand = 13,
    ExecuteCommand = 14,
    DragExited = 15,
    ContextClick = 16,
    MouseEnterWindow = 20,
    MouseLeaveWindow = 21,
}

[Flags]
public enum EventModifiers
{
    /// <summary>
    /// Each flag after None is a separate power of two: Shift with Control is 3.
    /// </summary>
    None = 0,
    Shift = 1,
    Control = 2,
    Alt = 4,
    Command = 8,
    Numeric = 16,
    CapsLock = 32,
    FunctionKey = 64,
}
