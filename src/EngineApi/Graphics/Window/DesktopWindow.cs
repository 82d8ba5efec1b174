using Raylib_cs;

namespace EngineApi;

/// <summary>The window on the desktop: its position, its size, full screen and vertical sync.</summary>
internal sealed class DesktopWindow(bool usesVerticalSync)
{
    /// <summary>Its position and size before it filled the screen.</summary>
    private Rect? _windowedRect;

    public bool isFullScreen => X11WindowManager.isFullScreen || Raylib.IsWindowState(ConfigFlags.BorderlessWindowMode);

    /// <summary>Vertical sync is disabled in the background, where some desktops show only one frame a second: other players would have to wait.</summary>
    public bool waitsForScreen => usesVerticalSync && Application.isFocused;

    public Resolution monitorResolution
    {
        get
        {
            var monitor = Raylib.GetCurrentMonitor();
            return new(Raylib.GetMonitorWidth(monitor), Raylib.GetMonitorHeight(monitor), Raylib.GetMonitorRefreshRate(monitor));
        }
    }

    public float dpi
    {
        get
        {
            var monitor = Raylib.GetCurrentMonitor();
            var millimeters = Raylib.GetMonitorPhysicalWidth(monitor);
            return millimeters > 0 ? Raylib.GetMonitorWidth(monitor) * 25.4f / millimeters : 96;
        }
    }

    private Rect MonitorArea
    {
        get
        {
            var position = Raylib.GetMonitorPosition(Raylib.GetCurrentMonitor());
            return new(position.X, position.Y, monitorResolution.width, monitorResolution.height);
        }
    }

    public void SetFullScreen(bool full)
    {
        if (full == isFullScreen)
        {
            return;
        }
        if (full)
        {
            var position = Raylib.GetWindowPosition();
            _windowedRect = new(position.X, position.Y, Screen.width, Screen.height);
        }
        if (!X11WindowManager.SetFullScreen(full))
        {
            Raylib.ToggleBorderlessWindowed();
        }
        if (!full && _windowedRect is { } windowedRect && !MonitorArea.Contains(windowedRect.center))
        {
            // The window is back at its old position, whose monitor may be gone.
            Center(windowedRect.size);
        }
    }

    /// <summary>Gives the window this size, or less if it wouldn't fit with its frame, and centers it on its current monitor.</summary>
    public void Center(Vector2 size)
    {
        var area = MonitorArea;
        size = Vector2.Min(size, area.size * 0.9f);
        Resize((int)size.x, (int)size.y);
        Raylib.SetWindowPosition((int)(area.center.x - size.x / 2), (int)(area.center.y - size.y / 2));
    }

    public void Resize(int width, int height) => Raylib.SetWindowSize(width, height);

    public void SetVerticalSync(bool isEnabled)
    {
        usesVerticalSync = isEnabled;
        UpdateVerticalSync();
    }

    public void UpdateVerticalSync()
    {
        if (waitsForScreen)
        {
            Raylib.SetWindowState(ConfigFlags.VSyncHint);
        }
        else
        {
            Raylib.ClearWindowState(ConfigFlags.VSyncHint);
        }
    }
}
