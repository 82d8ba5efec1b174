namespace EngineApi;

/// <summary>Passes on the fingers on a touch screen. One that is alone moves the mouse.</summary>
internal sealed class WindowTouches(DesktopWindow window, InputModule input)
{
    private const int Mouse = 0;
    private const int DirectDevice = 0;

    /// <summary>The system's numbers of the fingers on the screen, by their numbers here; null for one that has been lifted.</summary>
    private readonly List<long?> _fingers = [];

    public void Pass(in SdlEvent touch)
    {
        var (width, height) = window.size;
        // From 0 for the first pixel to 1 for the last.
        var position = new Vector2(touch.FingerX * (width - 1), height - touch.FingerY * (height - 1));
        var finger = _fingers.IndexOf(touch.Finger);
        switch (touch.Type)
        {
            // Fingers on touchpads aren't meant here.
            case SdlEvent.Kind.FingerDown when Sdl.SDL_GetTouchDeviceType(touch.TouchDevice) == DirectDevice:
                Add(touch.Finger, position);
                break;
            case SdlEvent.Kind.FingerMotion when finger == Mouse:
                input.MoveMouse(position);
                break;
            case SdlEvent.Kind.FingerMotion when finger > 0:
                input.MoveFinger(finger, position);
                break;
            case SdlEvent.Kind.FingerUp when finger >= 0:
                Lift(finger);
                break;
        }
        if (touch.Type != SdlEvent.Kind.FingerMotion)
        {
            // SDL follows the mouse outside the window while a button is held, but then X11 would lose the fingers.
            Sdl.SDL_SetHint("SDL_MOUSE_AUTO_CAPTURE", _fingers.TrueForAll(static id => id is null) ? "1" : "0");
        }
    }

    private void Add(long id, Vector2 position)
    {
        var finger = _fingers.IndexOf(null);
        if (finger < 0)
        {
            finger = _fingers.Count;
            _fingers.Add(null);
        }
        _fingers[finger] = id;
        if (finger == Mouse)
        {
            input.MoveMouse(position);
            input.Press(KeyCode.Mouse0);
        }
        else
        {
            input.AddFinger(finger, position);
        }
    }

    private void Lift(int finger)
    {
        _fingers[finger] = null;
        if (finger == Mouse)
        {
            input.Release(KeyCode.Mouse0);
        }
        else
        {
            input.LiftFinger(finger);
        }
    }
}
