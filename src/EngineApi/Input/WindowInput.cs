using Raylib_cs;

namespace EngineApi;

/// <summary>Reads the keyboard and mouse of the open window.</summary>
internal sealed class WindowInput(InputMethod? inputMethod) : IInputSource
{
    private readonly bool[] _down = new bool[(int)KeyCode.Mouse6 + 1];
    private Vector2 _mouse;

    public void Read(InputModule input)
    {
        inputMethod?.CancelAbandonedComposition();
        while (WindowEvents.buttons.TryDequeue(out var change))
        {
            MoveTo(input, change.X, change.Y);
            UpdateKey(input, change.Button, change.IsDown);
        }
        MoveTo(input, Raylib.GetMouseX(), Raylib.GetMouseY());
        while (WindowEvents.scrolls.TryDequeue(out var scroll))
        {
            input.Scroll(scroll);
        }
        // Always 0 while WindowEvents queues the wheel's movements.
        var wheel = Raylib.GetMouseWheelMoveV();
        if (wheel != default)
        {
            input.Scroll(new Vector2(wheel.X, wheel.Y));
        }
        for (var button = MouseButton.Left; button <= MouseButton.Back; button++)
        {
            UpdateKey(input, button, Raylib.IsMouseButtonDown(button));
        }
        // The queues also have keys that were pressed and released since the last frame, but a held key only once: one that comes again was released before.
        while (WindowEvents.typing.TryDequeue(out var typed) || (typed = Raylib.GetCharPressed()) != 0 || (typed = -Raylib.GetKeyPressed()) != 0)
        {
            if (typed > 0)
            {
                input.Type(char.ConvertFromUtf32(typed));
                continue;
            }
            var code = WindowKeys.Translate((KeyboardKey)(-typed));
            // In a text field, letters have already come as characters. Releasing and pressing their keys or Shift again would only delay the rest of the input
            // until the next frame.
            if (UI.InputField.focused is null || code is < KeyCode.Space or >= KeyCode.Delete and < KeyCode.RightShift)
            {
                UpdateKey(input, code, false);
            }
            UpdateKey(input, code, true);
        }
        foreach (var (key, code) in WindowKeys.all)
        {
            UpdateKey(input, code, Raylib.IsKeyDown(key));
        }
    }

    /// <summary>Converts a position in the window, from its upper left corner.</summary>
    public static Vector2 GetPosition(float x, float y)
    {
        // On high-resolution screens it is given in larger units than pixels.
        var pixelScale = (float)Screen.height / Math.Max(1, Raylib.GetScreenHeight());
        return new Vector2(x * pixelScale, Screen.height - y * pixelScale);
    }

    private void MoveTo(InputModule input, float x, float y)
    {
        var mouse = GetPosition(x, y);
        if (mouse != _mouse)
        {
            _mouse = mouse;
            input.MoveMouse(mouse);
        }
    }

    private void UpdateKey(InputModule input, MouseButton button, bool down) => UpdateKey(input, KeyCode.Mouse0 + (int)button, down);

    private void UpdateKey(InputModule input, KeyCode key, bool down)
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
