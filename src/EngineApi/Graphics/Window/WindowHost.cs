using System.Diagnostics;
using System.Runtime.InteropServices;
using Raylib_cs;
using SkiaSharp;

namespace EngineApi;

/// <summary>A game in its window: <c>while (host.Frame()) { }</c> runs it to its end.</summary>
public sealed partial class WindowHost : IDisposable
{
    private const int RateWithoutPictures = 60;

    /// <summary>Seconds between two pictures while nobody plays, but somebody may watch.</summary>
    private const double SparePause = 1 / 15.0;

    private const float TimeToRest = 1;

    /// <summary>Seconds between two looks at the monitor, which cost a question to the system each.</summary>
    private const double MonitorPause = 0.5;

    private readonly Stopwatch _clock = Stopwatch.StartNew();
    private double _frameBegan;
    private float _lastLength;
    private double _nextFrame;
    private double _nextPicture;
    private double _nextLook;
    private bool _hidden;

    /// <summary>The monitor's place and size when the window last filled it.</summary>
    private (System.Numerics.Vector2, Resolution) _filled;

    /// <summary>The system says it only once, perhaps while the game still opens.</summary>
    private bool _isClosed;

    public WindowHost(WindowOptions options, int seed = 1)
    {
        var meanwhile = Task.Run(options.meanwhile);
        Raylib.SetTraceLogLevel(TraceLogLevel.Warning);
        // Otherwise a minimised game would wait for its window to be touched, while other players wait for it.
        Raylib.SetConfigFlags(ConfigFlags.ResizableWindow | ConfigFlags.AlwaysRunWindow | (options.verticalSync ? ConfigFlags.VSyncHint : 0));
        Raylib.InitWindow(options.width, options.height, Application.productName);
        if (!Raylib.IsWindowReady())
        {
            throw new InvalidOperationException("No window could be opened: is there a display, and does it support OpenGL 3.3?");
        }
        HearScreenLost();
        meanwhile.GetAwaiter().GetResult();
        if (options.icon is { } icon)
        {
            var picture = Raylib.LoadImage(icon);
            Raylib.SetWindowIcon(picture);
            Raylib.UnloadImage(picture);
        }
        // The Escape key belongs to the game.
        Raylib.SetExitKey(KeyboardKey.Null);
        Gl.Load();
        Screen.Attach(this);
        SetFullScreen(options.fullScreen);
        FollowSize();
        engine = new Engine(seed);
        EngineSetup.AddModules(engine);
        engine.Get<InputModule>().AddSource(new WindowInput());
        Keyboard.layout = WindowLayout.SignOn;
        engine.Get<AudioModule>().OpenDevice();
    }

    /// <summary>The system's screen is gone, and so is the program once the handlers return.</summary>
    public static event Action? screenLost;

    public Engine engine { get; }

    internal bool isFullScreen => Raylib.IsWindowState(ConfigFlags.BorderlessWindowMode);

    internal Resolution monitor
    {
        get
        {
            var at = Raylib.GetCurrentMonitor();
            return new(Raylib.GetMonitorWidth(at), Raylib.GetMonitorHeight(at), Raylib.GetMonitorRefreshRate(at));
        }
    }

    internal float dpi
    {
        get
        {
            var at = Raylib.GetCurrentMonitor();
            var millimetres = Raylib.GetMonitorPhysicalWidth(at);
            return millimetres > 0 ? Raylib.GetMonitorWidth(at) * 25.4f / millimetres : 96;
        }
    }

    /// <summary>The window library doesn't survive to be asked for a window where there can't be one.</summary>
    public static bool HasDisplay() =>
        !OperatingSystem.IsLinux()
        || !string.IsNullOrEmpty(Environment.GetEnvironmentVariable("DISPLAY")) || !string.IsNullOrEmpty(Environment.GetEnvironmentVariable("WAYLAND_DISPLAY"));

    /// <summary>One frame; false when the game has ended or its window was closed.</summary>
    public bool Frame()
    {
        Wait();
        Raylib.PollInputEvents();
        _isClosed |= Raylib.WindowShouldClose();
        if (_isClosed || engine.wantsToQuit)
        {
            return false;
        }
        FollowSize();
        FollowFocus();
        var now = _clock.Elapsed.TotalSeconds;
        var length = (float)(now - _frameBegan);
        _frameBegan = now;
        if (_hidden && !Application.runInBackground)
        {
            return true;
        }
        // In the background others may have the machine, and pictures made for a film come as they come.
        if (Application.isFocused && !_hidden && Time.captureFramerate == 0 && Application.targetFrameRate is <= 0 or >= 30)
        {
            QualitySettings.Measure(length);
        }
        length = CatchUp(length);
        var draws = !_hidden && (!isResting || now >= _nextPicture || FilmRecorder.isFilming);
        engine.Frame(length, draws);
        if (draws)
        {
            Raylib.SwapScreenBuffer();
            // However long it took to draw.
            _nextPicture = _clock.Elapsed.TotalSeconds + SparePause;
        }
        return !engine.wantsToQuit;
    }

    /// <summary>Writes the present picture to a PNG file.</summary>
    public void Screenshot(string path)
    {
        QualitySettings.atLeast = 1;
        engine.DrawAll();
        QualitySettings.atLeast = 0;
        var pixels = Gl.ReadPixels(0, 0, 0, Screen.width, Screen.height);
        for (var i = 3; i < pixels.Length; i += 4)
        {
            pixels[i] = 255;
        }
        File.WriteAllBytes(path, PictureCodec.Encode(pixels, Screen.width, Screen.height, SKEncodedImageFormat.Png, 100));
    }

    public void Dispose()
    {
        engine.Dispose();
        Keyboard.layout = null;
        Screen.Attach(null);
        Gl.Unload();
        Raylib.CloseWindow();
    }

    internal void SetFullScreen(bool full)
    {
        if (full != isFullScreen)
        {
            Raylib.ToggleBorderlessWindowed();
            _filled = MonitorArea();
        }
    }

    internal void SetVerticalSync(bool on)
    {
        if (on)
        {
            Raylib.SetWindowState(ConfigFlags.VSyncHint);
        }
        else
        {
            Raylib.ClearWindowState(ConfigFlags.VSyncHint);
        }
    }

    internal void Resize(int width, int height)
    {
        if (!isFullScreen)
        {
            Raylib.SetWindowSize(width, height);
        }
    }

    /// <summary>Another window has the keyboard, or the game is paused and nobody touches its menu.</summary>
    private bool isResting => !Application.isFocused || Time.timeScale == 0 && Time.unscaledTime - engine.Get<InputModule>().lastInput > TimeToRest;

    private static unsafe void HearScreenLost() => XSetIOErrorHandler(&OnScreenLost);

    [UnmanagedCallersOnly]
    private static int OnScreenLost(nint display)
    {
        screenLost?.Invoke();
        return 0;
    }

    [LibraryImport("libX11.so.6")]
    private static unsafe partial nint XSetIOErrorHandler(delegate* unmanaged<nint, int> handler);

    private static void FollowSize() => Screen.SetSize(Math.Max(1, Raylib.GetRenderWidth()), Math.Max(1, Raylib.GetRenderHeight()));

    private void FollowFocus()
    {
        Application.SetFocus(Raylib.IsWindowFocused());
        if (isFullScreen)
        {
            FollowMonitor();
            KeepOnTop(Application.isFocused);
        }
        var hidden = Raylib.IsWindowMinimized() || Raylib.IsWindowHidden();
        if (hidden != _hidden)
        {
            _hidden = hidden;
            Application.SetPaused(hidden);
        }
    }

    private (System.Numerics.Vector2, Resolution) MonitorArea() => (Raylib.GetMonitorPosition(Raylib.GetCurrentMonitor()), monitor);

    /// <summary>Its resolution may change, or it is unplugged.</summary>
    private void FollowMonitor()
    {
        if (_frameBegan < _nextLook)
        {
            return;
        }
        _nextLook = _frameBegan + MonitorPause;
        if (MonitorArea() != _filled)
        {
            SetFullScreen(false);
            SetFullScreen(true);
        }
    }

    /// <summary>The window library keeps a full screen above all windows, also above the one that somebody turns to.</summary>
    private static void KeepOnTop(bool isUsed)
    {
        if (isUsed == Raylib.IsWindowState(ConfigFlags.TopmostWindow))
        {
            return;
        }
        if (isUsed)
        {
            Raylib.SetWindowState(ConfigFlags.TopmostWindow);
        }
        else
        {
            Raylib.ClearWindowState(ConfigFlags.TopmostWindow);
        }
    }

    /// <summary>
    /// Where each picture takes longer than the game moves on at once, it goes on in between without one: others play with it, and would wait for
    /// what it decides. Gives the seconds that are left for the next picture.
    /// </summary>
    private float CatchUp(float length)
    {
        var steady = Math.Min(length, _lastLength);
        _lastLength = length;
        var parts = (int)MathF.Ceiling(steady / Clock.MostCaughtUp);
        for (var i = 1; i < parts && Time.captureFramerate == 0; i++)
        {
            var began = _clock.Elapsed.TotalSeconds;
            engine.Frame(steady / parts);
            length -= steady / parts;
            if (_clock.Elapsed.TotalSeconds - began > steady / parts)
            {
                // It isn't the pictures.
                break;
            }
        }
        return length;
    }

    // Counting from frame to frame keeps the average exact though the system wakes us a little late each time.
    private void Wait()
    {
        // Without pictures no screen sets the pace.
        var rate = (_hidden || isResting) && Application.targetFrameRate <= 0 ? RateWithoutPictures : Application.targetFrameRate;
        if (rate <= 0)
        {
            return;
        }
        var length = 1.0 / rate;
        var rest = _nextFrame - _clock.Elapsed.TotalSeconds;
        if (rest > 0.001)
        {
            Thread.Sleep((int)(rest * 1000));
        }
        _nextFrame = Math.Max(_nextFrame + length, _clock.Elapsed.TotalSeconds);
    }
}
