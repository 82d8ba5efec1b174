using System.Diagnostics;
using System.Runtime.InteropServices;
using Raylib_cs;
using SkiaSharp;

namespace EngineApi;

/// <summary>Runs a game in a window until it ends: <c>while (host.Frame()) { }</c>.</summary>
public sealed partial class WindowHost : IDisposable
{
    private const int RateWithoutPictures = 60;

    /// <summary>Seconds between two drawn frames while the game is idle but visible.</summary>
    private const double SparePause = 1 / 15.0;

    private const float TimeToRest = 1;

    private readonly Stopwatch _clock = Stopwatch.StartNew();
    private readonly FramePacer _pacer = new();
    private readonly LowMemoryDetector _memory = new();
    private readonly DesktopWindow _window;
    private double _frameBegan;
    private float _lastLength;
    private double _nextFrame;
    private double _nextPicture;

    /// <summary>Seconds that the last frame waited for the screen.</summary>
    private double _heldUp;

    private bool _hidden;

    /// <summary>Stored, since the system reports it only once, perhaps while the game is still starting.</summary>
    private bool _isClosed;

    public WindowHost(WindowOptions options, int seed = 1)
    {
        var meanwhile = Task.Run(options.meanwhile);
        if (WindowProbe.FindProblem() is { } trouble)
        {
            throw new NoWindowException(trouble);
        }
        Raylib.SetTraceLogLevel(TraceLogLevel.Warning);
        // AlwaysRunWindow: otherwise a minimised game would stop until its window is used, and other players would wait for it.
        Raylib.SetConfigFlags(ConfigFlags.ResizableWindow | ConfigFlags.AlwaysRunWindow | (options.verticalSync ? ConfigFlags.VSyncHint : 0));
        Raylib.InitWindow(options.width, options.height, Application.productName);
        _window = new(options.verticalSync);
        if (options.followsDesktop && Raylib.GetWindowScaleDPI() is { X: > 1 } scale)
        {
            _window.PlaceInMiddle(new(options.width * scale.X, options.height * scale.Y));
        }
        HearScreenLost();
        WindowEvents.InstallCallbacks();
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
        Screen.Attach(_window);
        _window.SetFullScreen(options.fullScreen);
        FollowSize();
        engine = new Engine(seed);
        EngineSetup.AddModules(engine);
        engine.Get<InputModule>().AddSource(new WindowInput(WindowInputMethod.Connect()));
        Keyboard.layout = WindowLayout.GetCharacter;
        engine.Get<AudioModule>().OpenDevice();
    }

    /// <summary>Raised when the connection to the display is lost. The program ends as soon as the handlers return.</summary>
    public static event Action? screenLost;

    public Engine engine { get; }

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
        if (_memory.HasRunLow())
        {
            Application.TellLowMemory();
        }
        var now = _clock.Elapsed.TotalSeconds;
        var length = (float)(now - _frameBegan);
        _frameBegan = now;
        if (_hidden && !Application.runInBackground)
        {
            return true;
        }
        // Frame times say little in the background, where other programs have the processor, or while frames are captured for a video.
        if (Application.isFocused && !_hidden && Time.captureFramerate == 0 && Application.targetFrameRate is <= 0 or >= 30)
        {
            QualitySettings.Measure(length);
        }
        length = _pacer.Next(CatchUp(length), _heldUp);
        _heldUp = 0;
        var draws = !_hidden && (!isResting || now >= _nextPicture || FilmRecorder.isFilming);
        engine.Frame(length, draws);
        if (draws)
        {
            var drawn = _clock.Elapsed.TotalSeconds;
            Raylib.SwapScreenBuffer();
            Gl.AwaitWindow();
            now = _clock.Elapsed.TotalSeconds;
            // Software rendering draws only now, which doesn't count as waiting.
            _heldUp = Gl.isSoftware ? 0 : now - drawn;
            // Counted from the end of the drawing, however long that took.
            _nextPicture = now + SparePause;
        }
        return !engine.wantsToQuit;
    }

    /// <summary>Writes the current frame to a PNG file.</summary>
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
        File.WriteAllBytes(path, ImageCodec.Encode(pixels, Screen.width, Screen.height, SKEncodedImageFormat.Png, 100));
    }

    public void Dispose()
    {
        engine.Dispose();
        Keyboard.layout = null;
        Screen.Attach(null);
        Gl.Unload();
        Raylib.CloseWindow();
    }

    /// <summary>Whether another window has the keyboard, or the game is paused and there is no input.</summary>
    private bool isResting => !Application.isFocused || Time.timeScale == 0 && Time.unscaledTime - engine.Get<InputModule>().lastInput > TimeToRest;

    private static unsafe void HearScreenLost() => XSetIOErrorHandler(&OnScreenLost);

    [UnmanagedCallersOnly]
    private static int OnScreenLost(nint display)
    {
        Guard.CallAll(screenLost);
        return 0;
    }

    [LibraryImport("libX11.so.6")]
    private static unsafe partial nint XSetIOErrorHandler(delegate* unmanaged<nint, int> handler);

    private static void FollowSize() => Screen.SetSize(Math.Max(1, Raylib.GetRenderWidth()), Math.Max(1, Raylib.GetRenderHeight()));

    private void FollowFocus()
    {
        Application.SetFocus(Raylib.IsWindowFocused());
        _window.FollowFocus();
        var hidden = Raylib.IsWindowMinimized() || Raylib.IsWindowHidden();
        if (hidden != _hidden)
        {
            _hidden = hidden;
            Application.SetPaused(hidden);
        }
    }

    /// <summary>
    /// On machines where drawing a frame takes longer than the game may advance at once, runs frames in between without drawing: other players would have to
    /// wait for this client otherwise. Returns the seconds that are left for the next drawn frame.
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
                // It isn't the drawing that takes so long.
                break;
            }
        }
        return length;
    }

    // Counting from frame to frame keeps the average exact though the system wakes us a little late each time.
    private void Wait()
    {
        // Without drawing, vertical sync doesn't limit the frame rate.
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
