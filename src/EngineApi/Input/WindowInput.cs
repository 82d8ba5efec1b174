using Raylib_cs;

namespace EngineApi;

/// <summary>Keyboard and mouse of the open window.</summary>
internal sealed class WindowInput(InputMethod? method) : IInputSource
{
    private static readonly (MouseButton Button, int Held)[] s_followed = [(MouseButton.Left, 1), (MouseButton.Middle, 2), (MouseButton.Right, 4)];

    private readonly bool[] _down = new bool[(int)KeyCode.Mouse6 + 1];
    private readonly PointerTrail _trail = new();
    private Vector2 _mouse;

    /// <summary>The buttons as the game has been told.</summary>
    private int Followed
    {
        get
        {
            var held = 0;
            foreach (var (button, bit) in s_followed)
            {
                held |= _down[(int)KeyCode.Mouse0 + (int)button] ? bit : 0;
            }
            return held;
        }
    }

    public void Read(InputModule input)
    {
        method?.Follow();
        var held = s_followed.Sum(static one => Raylib.IsMouseButtonDown(one.Button) ? one.Held : 0);
        ReadTrail(input, held);
        MoveTo(input, Raylib.GetMouseX(), Raylib.GetMouseY());
        var wheel = Raylib.GetMouseWheelMoveV();
        if (wheel != default)
        {
            input.Scroll(new Vector2(wheel.X, wheel.Y));
        }
        if (Followed != held)
        {
            _trail.Know(held);
        }
        for (var button = MouseButton.Left; button <= MouseButton.Back; button++)
        {
            Follow(input, KeyCode.Mouse0 + (int)button, Raylib.IsMouseButtonDown(button));
        }
        // Before the keys: in a long frame Return comes after the last letters.
        for (var character = TypedText.Take(); character != 0; character = TypedText.Take())
        {
            input.Type(char.ConvertFromUtf32(character));
        }
        // The queue also has keys that were pressed and released since the last frame. Held ones come only once: what comes again was let go in between.
        for (var key = Raylib.GetKeyPressed(); key != 0; key = Raylib.GetKeyPressed())
        {
            var code = WindowKeys.Translate((KeyboardKey)key);
            // Letters that one types have come as characters. Each tap on their keys, or on Shift, would take a frame of its own, and the next characters wait.
            if (UI.InputField.focused is null || code is < KeyCode.Space or >= KeyCode.Delete and < KeyCode.RightShift)
            {
                Follow(input, code, false);
            }
            Follow(input, code, true);
        }
        foreach (var (key, code) in WindowKeys.all)
        {
            Follow(input, code, Raylib.IsKeyDown(key));
        }
    }

    private void ReadTrail(InputModule input, int held)
    {
        _trail.Watch(Raylib.IsWindowFocused());
        while (_trail.TryTake(held, out var change))
        {
            var corner = Raylib.GetWindowPosition();
            MoveTo(input, change.X - corner.X, change.Y - corner.Y);
            foreach (var (button, bit) in s_followed)
            {
                Follow(input, KeyCode.Mouse0 + (int)button, (change.Buttons & bit) != 0);
            }
        }
    }

    private void MoveTo(InputModule input, float x, float y)
    {
        // On a screen with fine pixels the mouse is told in coarser ones.
        var fineness = (float)Screen.height / Math.Max(1, Raylib.GetScreenHeight());
        var mouse = new Vector2(x * fineness, Screen.height - y * fineness);
        if (mouse != _mouse)
        {
            _mouse = mouse;
            input.MoveMouse(mouse);
        }
    }

    private void Follow(InputModule input, KeyCode key, bool down)
    {
        if (key == KeyCode.None || _down[(int)key] == down)
        {
            return;
        }
        _down[(int)key] = down;
        if (down)
        {
            input.Press(key);
        }
        else
        {
            input.Release(key);
        }
    }
}
