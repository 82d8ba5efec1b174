using System.Runtime.InteropServices;
using SkiaSharp;
using static EngineApi.Sdl;

namespace EngineApi;

/// <summary>The window on the desktop, with its OpenGL context.</summary>
internal sealed unsafe class DesktopWindow : IDisposable
{
    private const int CoreProfile = 1;

    private readonly nint _window;
    private readonly nint _context;
    private bool _usesVerticalSync;

    /// <summary>Null until it is set for the first time.</summary>
    private bool? _waitsForScreen;

    /// <summary>Its position and size before full screen.</summary>
    private Rect? _windowedArea;

    /// <summary>Whether it fills the screen without a window manager, which otherwise does that.</summary>
    private bool _fillsScreen;

    /// <exception cref="NoWindowException">There is no display, or no graphics driver for it.</exception>
    public DesktopWindow(WindowOptions options)
    {
        _usesVerticalSync = options.verticalSync;
        Initialize();
        _window = SDL_CreateWindow(Application.productName, Centered, Centered, options.width, options.height,
            WindowFlags.OpenGl | WindowFlags.Resizable | WindowFlags.HighDpi);
        _context = _window == 0 ? 0 : SDL_GL_CreateContext(_window);
        if (_context == 0)
        {
            var error = Error;
            Dispose();
            throw new NoWindowException($"The game needs OpenGL 3.3, but the graphics driver doesn't offer it ({error}).");
        }
        if (options.fitsDesktop)
        {
            FitDesktop(new(options.width, options.height));
        }
        if (options.icon is { } icon)
        {
            SetIcon(icon);
        }
        inputMethod = X11InputMethod.Connect(_window);
        UpdateVerticalSync();
    }

    /// <summary>Null if none is set up, or if SDL connects it.</summary>
    public X11InputMethod? inputMethod { get; init; }

    /// <summary>In pixels. On high-resolution screens, there may be several for each unit in which the system gives positions.</summary>
    public (int Width, int Height) size
    {
        get
        {
            SDL_GL_GetDrawableSize(_window, out var width, out var height);
            return (width, height);
        }
    }

    /// <summary>Pixels for each unit in which the system gives positions.</summary>
    public float pixelDensity => size.Height / Math.Max(1, area.height);

    public float dpi => SDL_GetDisplayDPI(SDL_GetWindowDisplayIndex(_window), out _, out var horizontal, out _) == 0 && horizontal > 0 ? horizontal : 96;

    public bool isFocused => Has(WindowFlags.HasFocus);

    public bool isHidden => Has(WindowFlags.Minimized) || Has(WindowFlags.Hidden);

    /// <summary>Also true if a shortcut of the desktop has set it. After a change, it takes a moment to be up to date.</summary>
    public bool isFullScreen => X11.isUsed ? _fillsScreen || X11WindowManager.IsFullScreen(_window) : Has(WindowFlags.FullScreen);

    /// <summary>Vertical sync is disabled in the background, where some desktops show only one frame a second: other players would have to wait.</summary>
    public bool waitsForScreen => _usesVerticalSync && Application.isFocused;

    public Resolution monitorResolution
    {
        get
        {
            if (SDL_GetDesktopDisplayMode(SDL_GetWindowDisplayIndex(_window), out var mode) != 0)
            {
                return new(size.Width, size.Height, 60);
            }
            // Displays without a refresh rate, such as remote ones, can't be asked again.
            var current = mode.RefreshRate > 0 ? X11Monitor.Find(_window, area.center) : null;
            return current ?? new(mode.Width, mode.Height, mode.RefreshRate);
        }
    }

    /// <summary>The window's position and size in the system's units.</summary>
    private Rect area
    {
        get
        {
            SDL_GetWindowPosition(_window, out var x, out var y);
            SDL_GetWindowSize(_window, out var width, out var height);
            return new(x, y, width, height);
        }
    }

    private static string? Error => Marshal.PtrToStringUTF8((nint)SDL_GetError());

    /// <summary>Converts a position in the window, from its upper left corner and in the system's units, to pixels from the lower left corner.</summary>
    public Vector2 GetPixel(float x, float y) => new(x * pixelDensity, size.Height - y * pixelDensity);

    /// <summary>Sets the place of the text field, in pixels from the lower left corner: the desktop's input method shows its candidates beside it.</summary>
    public void SetTextArea(Rect field)
    {
        var scale = 1 / pixelDensity;
        var place = new Area(
            (int)(field.x * scale), (int)((size.Height - field.yMax) * scale), (int)(field.width * scale), (int)(field.height * scale));
        SDL_SetTextInputRect(place);
        inputMethod?.MoveTo(place.X, place.Y + place.Height);
    }

    public void ReleaseMouse() => X11.ReleaseMouse(_window);

    public void FollowKeyboardLayout() => X11.FollowKeyboardLayout(_window);

    public void SetFullScreen(bool full)
    {
        if (full == isFullScreen)
        {
            return;
        }
        var before = area;
        if (full)
        {
            _windowedArea = before;
        }
        if (!X11.isUsed)
        {
            SDL_SetWindowFullscreen(_window, full ? WindowFlags.FullScreen : WindowFlags.None);
        }
        else if (_fillsScreen || !X11WindowManager.SetFullScreen(_window, full))
        {
            _fillsScreen = full;
            SDL_GetDisplayBounds(SDL_GetWindowDisplayIndex(_window), out var screen);
            // SDL doesn't notice when the resolution changes.
            var (width, height, _) = monitorResolution;
            Place(full ? new(screen.X, screen.Y, width, height) : _windowedArea ?? before);
        }
        if (!full && _windowedArea is { } windowed && !before.Contains(windowed.center))
        {
            // The window is back at its old position, whose monitor may be gone.
            Center(windowed.size, before);
        }
    }

    public void Resize(int width, int height) => SDL_SetWindowSize(_window, width, height);

    public void SetVerticalSync(bool isEnabled)
    {
        _usesVerticalSync = isEnabled;
        UpdateVerticalSync();
    }

    public void UpdateVerticalSync()
    {
        if (_waitsForScreen != waitsForScreen)
        {
            _waitsForScreen = waitsForScreen;
            SDL_GL_SetSwapInterval(waitsForScreen ? 1 : 0);
        }
    }

    public void Present() => SDL_GL_SwapWindow(_window);

    public void Dispose()
    {
        SDL_GL_DeleteContext(_context);
        SDL_Quit();
    }

    private static void Initialize()
    {
        // A console without a desktop gets no window. Some players have set this variable for other games, perhaps to a desktop that isn't there.
        // Without XDG_RUNTIME_DIR there is no Wayland, and trying it would print an error that misleads.
        SDL_setenv("SDL_VIDEODRIVER", Environment.GetEnvironmentVariable("XDG_RUNTIME_DIR") is null ? "x11" : "x11,wayland", 1);
        SDL_SetHint("SDL_VIDEO_X11_NET_WM_BYPASS_COMPOSITOR", "0");
        SDL_SetHint("SDL_VIDEO_ALLOW_SCREENSAVER", "1");
        SDL_SetHint("SDL_NO_SIGNAL_HANDLERS", "1");
        // Without it, Wayland would get each picture a frame late.
        SDL_SetHint("SDL_VIDEO_DOUBLE_BUFFER", "1");
        // A click on a window in the background doesn't only raise it.
        SDL_SetHint("SDL_MOUSE_FOCUS_CLICKTHROUGH", "1");
        // Input methods show the word in progress themselves.
        SDL_SetHint("SDL_IME_INTERNAL_EDITING", "1");
        // Taskbars name the window by its class.
        SDL_setenv("SDL_VIDEO_X11_WMCLASS", Application.productName, 0);
        X11InputMethod.Prepare();
        if (SDL_Init(Video) != 0)
        {
            // SDL gives the same error without them.
            var missing = Array.Find(["libX11.so.6", "libXext.so.6"], static library => !NativeLibrary.TryLoad(library, out _));
            throw new NoWindowException($"There is no display to open a window on ({(missing is null ? Error : $"{missing} is missing")}).");
        }
        // Until a text field is focused.
        SDL_StopTextInput();
        X11.IgnoreErrors();
        SDL_GL_SetAttribute(GlAttribute.MajorVersion, 3);
        SDL_GL_SetAttribute(GlAttribute.MinorVersion, 3);
        SDL_GL_SetAttribute(GlAttribute.Profile, CoreProfile);
        SDL_GL_SetAttribute(GlAttribute.DepthSize, 24);
        SDL_GL_SetAttribute(GlAttribute.StencilSize, 8);
    }

    /// <summary>
    /// Enlarges the window by the desktop's scale factor. Then keeps it inside the screen, beside panels: some window managers don't, since SDL has chosen its
    /// place.
    /// </summary>
    private void FitDesktop(Vector2 size)
    {
        var display = SDL_GetWindowDisplayIndex(_window);
        SDL_GetDisplayBounds(display, out var screen);
        // If a low monitor has a panel, the system says that higher ones beside it are just as low.
        if (SDL_GetDisplayUsableBounds(display, out var usable) == 0 && usable.Height > 0.85f * screen.Height)
        {
            screen = usable;
        }
        if (X11.GetDesktopScale(_window) is > 1 and var scale)
        {
            Center(size * scale, new(screen.X, screen.Y, screen.Width, screen.Height));
        }
        SDL_PumpEvents();
        SDL_GetWindowBordersSize(_window, out var top, out var left, out var bottom, out var right);
        var free = Rect.MinMaxRect(screen.X + left, screen.Y + top, screen.X + screen.Width - right, screen.Y + screen.Height - bottom);
        size = Vector2.Min(area.size, free.size);
        var place = Vector2.Max(free.min, Vector2.Min(area.min, free.max - size));
        if (place != area.min || size != area.size)
        {
            Place(new(place, size));
        }
    }

    private void SetIcon(string file)
    {
        using var codec = SKCodec.Create(file);
        // The system doesn't expect premultiplied colors, which would darken the edges.
        using var bitmap = codec is null ? null
            : SKBitmap.Decode(codec, new(codec.Info.Width, codec.Info.Height, SKColorType.Rgba8888, SKAlphaType.Unpremul));
        if (bitmap is null)
        {
            return;
        }
        var surface = SDL_CreateRGBSurfaceWithFormatFrom(bitmap.GetPixels(), bitmap.Width, bitmap.Height, 32, bitmap.RowBytes, Rgba32);
        SDL_SetWindowIcon(_window, surface);
        SDL_FreeSurface(surface);
    }

    /// <summary>Gives the window this size, or less if it wouldn't fit with its frame, and centers it on this screen.</summary>
    private void Center(Vector2 size, Rect screen)
    {
        size = Vector2.Min(size, screen.size * 0.9f);
        Place(new(screen.center - size / 2, size));
    }

    private void Place(Rect area)
    {
        Resize((int)area.width, (int)area.height);
        SDL_SetWindowPosition(_window, (int)area.x, (int)area.y);
    }

    private bool Has(WindowFlags flags) => (SDL_GetWindowFlags(_window) & flags) == flags;
}
