using Raylib_cs;

namespace EngineApi;

/// <summary>Keyboard and mouse of the open window.</summary>
public sealed class WindowInput : IInputSource
{
    private readonly bool[] _down = new bool[(int)KeyCode.Mouse6 + 1];
    private Vector2 _mouse;

    public void Read(InputModule input)
    {
        // On a screen with fine pixels the mouse is told in coarser ones.
        var fineness = (float)Screen.height / Math.Max(1, Raylib.GetScreenHeight());
        var mouse = new Vector2(Raylib.GetMouseX() * fineness, Screen.height - Raylib.GetMouseY() * fineness);
        if (mouse != _mouse)
        {
            _mouse = mouse;
            input.MoveMouse(mouse);
        }
        var wheel = Raylib.GetMouseWheelMoveV();
        if (wheel != default)
        {
            input.Scroll(new Vector2(wheel.X, wheel.Y));
        }
        for (var button = MouseButton.Left; button <= MouseButton.Back; button++)
        {
            Follow(input, KeyCode.Mouse0 + (int)button, Raylib.IsMouseButtonDown(button));
        }
        // The queue also has keys that were pressed and released since the last frame.
        for (var key = Raylib.GetKeyPressed(); key != 0; key = Raylib.GetKeyPressed())
        {
            Follow(input, WindowKeys.Translate((KeyboardKey)key), true);
        }
        foreach (var (key, code) in WindowKeys.all)
        {
            Follow(input, code, Raylib.IsKeyDown(key));
        }
        for (var character = Raylib.GetCharPressed(); character != 0; character = Raylib.GetCharPressed())
        {
            input.Type(char.ConvertFromUtf32(character));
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
