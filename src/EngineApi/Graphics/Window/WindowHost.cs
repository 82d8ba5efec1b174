using System.Diagnostics;
using System.Runtime.InteropServices;
using SkiaSharp;

namespace EngineApi;

/// <summary>Runs a game in a window: call <see cref="RunFrame"/> until it returns false.</summary>
public sealed class WindowHost : IDisposable
{
    private const int IdleFrameRate = 60;

    /// <summary>Seconds between two drawn frames while the game is idle but visible.</summary>
    private const double IdleDrawInterval = 1 / 15.0;

    /// <summary>Seconds without input after which a paused game counts as idle.</summary>
    private const float IdleTimeout = 1;

    /// <summary>Seconds after which the window may be on another screen. Asking for the refresh rate in every frame would take too long.</summary>
    private const double ScreenCheckInterval = 2;

    private readonly Stopwatch _clock = Stopwatch.StartNew();
    private readonly FramePacer _pacer = new();
    private readonly LowMemoryDetector _memory = new();
    private readonly DesktopWindow _window;
    private readonly WindowInput _input;
    private double _frameStart;
    private float _lastFrameLength;
    private double _nextFrame;
    private double _nextDraw;

    /// <summary>Seconds that the last frame waited for the screen.</summary>
    private double _presentWait;

    private bool _hidden;

    /// <summary>Null while the frame rate doesn't depend on the screen.</summary>
    private ScreenRate? _screenRate;
    private double _nextScreenCheck;

    public WindowHost(WindowOptions options, int seed = 1)
    {
        var startupTask = Task.Run(options.startupWork);
        _window = new(options);
        unsafe
        {
            X11.SetLossHandler(&OnDisplayLost);
        }
        startupTask.GetAwaiter().GetResult();
        Gl.Load();
        Screen.Attach(_window);
        _window.SetFullScreen(options.fullScreen);
        UpdateSize();
        engine = new Engine(seed);
        EngineSetup.AddModules(engine);
        _input = new(_window, engine.Get<InputModule>());
        KeyLabels.layout = KeyboardLayout.GetCharacter;
        engine.Get<AudioModule>().OpenDevice();
    }

    /// <summary>Raised when the connection to the display is lost. The process ends as soon as the handlers return.</summary>
    public static event Action? displayLost;

    public Engine engine { get; }

    /// <summary>Runs one frame. False when the game has ended or its window was closed.</summary>
    public bool RunFrame()
    {
        WaitForNextFrame();
        _input.Read();
        if (_input.isClosed || engine.wantsToQuit)
        {
            return false;
        }
        UpdateSize();
        UpdateFocus();
        if (_memory.HasRunLow())
        {
            Application.RaiseLowMemory();
        }
        var now = _clock.Elapsed.TotalSeconds;
        var length = (float)(now - _frameStart);
        _frameStart = now;
        if (_hidden && !Application.runInBackground)
        {
            return true;
        }
        // Frame times mean little in the background, where other programs have the processor, while frames are captured for a video, or if the
        // game has chosen a low frame rate.
        if (Application.isFocused && !_hidden && Time.captureFramerate == 0 && Application.targetFrameRate is <= 0 or >= 30)
        {
            QualitySettings.RecordFrameTime(length);
            if (!isIdle)
            {
                _screenRate?.RecordFrame(length);
            }
        }
        length = _pacer.GetTimeStep(RunMissedFrames(length), _presentWait);
        _presentWait = 0;
        var draws = !_hidden && (!isIdle || now >= _nextDraw || VideoRecorder.isRecording);
        engine.RunFrame(length, draws);
        if (draws)
        {
            var drawEnd = _clock.Elapsed.TotalSeconds;
            _window.Present();
            Gl.WaitForPresent();
            now = _clock.Elapsed.TotalSeconds;
            // Software rendering draws only now, which doesn't count as waiting.
            _presentWait = Gl.isSoftware ? 0 : now - drawEnd;
            // Counted from the end of the drawing, however long that took.
            _nextDraw = now + IdleDrawInterval;
        }
        return !engine.wantsToQuit;
    }

    /// <summary>Draws the current frame again, at quality level 1 or higher, and writes it to a PNG file.</summary>
    public void Screenshot(string path)
    {
        QualitySettings.minLevel = 1;
        engine.DrawModules();
        QualitySettings.minLevel = 0;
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
        KeyLabels.layout = null;
        Screen.Attach(null);
        Gl.Unload();
        _window.Dispose();
    }

    /// <summary>Whether another window has the keyboard, or the game is paused and there is no input.</summary>
    private bool isIdle => !Application.isFocused || Time.timeScale == 0 && Time.unscaledTime - engine.Get<InputModule>().lastInputTime > IdleTimeout;

    [UnmanagedCallersOnly]
    private static int OnDisplayLost(nint display)
    {
        SafeInvoker.CallAll(displayLost);
        return 0;
    }

    private void UpdateSize()
    {
        var (width, height) = _window.size;
        Screen.SetSize(Math.Max(1, width), Math.Max(1, height));
    }

    private void UpdateFocus()
    {
        Application.SetFocus(_window.isFocused);
        _window.UpdateVerticalSync();
        if (_hidden != _window.isHidden)
        {
            _hidden = _window.isHidden;
            Application.SetPaused(_hidden);
        }
    }

    /// <summary>
    /// On computers where drawing a frame takes longer than the game may advance at once, runs frames in between without drawing: other players would have to
    /// wait for this client otherwise. Returns the seconds that are left for the next drawn frame.
    /// </summary>
    private float RunMissedFrames(float length)
    {
        // A single long frame, as after loading, isn't made up for.
        var usualLength = Math.Min(length, _lastFrameLength);
        _lastFrameLength = length;
        var parts = (int)MathF.Ceiling(usualLength / Clock.MaxFrameSeconds);
        for (var i = 1; i < parts && Time.captureFramerate == 0; i++)
        {
            var start = _clock.Elapsed.TotalSeconds;
            engine.RunFrame(usualLength / parts);
            length -= usualLength / parts;
            if (_clock.Elapsed.TotalSeconds - start > usualLength / parts)
            {
                // Not the drawing takes so long, but the game itself: further frames would only cost more time.
                break;
            }
        }
        return length;
    }

    /// <summary>The highest frame rate for now; 0 for no limit.</summary>
    private float ChooseFrameRate()
    {
        // Without drawing, vertical sync doesn't limit the frame rate.
        var rate = (_hidden || isIdle) && Application.targetFrameRate <= 0 ? IdleFrameRate : Application.targetFrameRate;
        if (rate != ScreenRate.MinRate || !_window.waitsForScreen || QualitySettings.GetQualityLevel() == 0)
        {
            _screenRate = null;
            return rate;
        }
        if (_screenRate is null || _clock.Elapsed.TotalSeconds >= _nextScreenCheck)
        {
            _nextScreenCheck = _clock.Elapsed.TotalSeconds + ScreenCheckInterval;
            var refreshRate = _window.monitorResolution.refreshRate;
            _screenRate = _screenRate?.refreshRate == refreshRate ? _screenRate : new(refreshRate);
        }
        return isIdle ? rate : _screenRate.rate;
    }

    // Counting from frame to frame keeps the average exact though the system wakes us a little late each time.
    private void WaitForNextFrame()
    {
        var rate = ChooseFrameRate();
        if (rate <= 0)
        {
            return;
        }
        var length = 1.0 / rate;
        var remaining = _nextFrame - _clock.Elapsed.TotalSeconds;
        if (remaining > 0.001)
        {
            Thread.Sleep((int)(remaining * 1000));
        }
        _nextFrame = Math.Max(_nextFrame + length, _clock.Elapsed.TotalSeconds);
    }
}
