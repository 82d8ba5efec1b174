/*
 * Declares the native SDL 2 functions, with the constants, enums and structs that they take, for
 * callers such as DesktopWindow. The order of calls matters: environment variables and hints for
 * the video driver come before SDL_Init, OpenGL attributes before SDL_CreateWindow, and the
 * context after the window. Signatures, enum values and field layouts have to match the native
 * library, since the compiler can't check them against it.
 */
using System.Runtime.InteropServices;

namespace EngineApi;

/// <summary>The functions of SDL 2 that the game uses, under their names there.</summary>
internal static unsafe partial class Sdl
{
    public const uint Video = 0x20;
    /// <summary>
    /// Given as x and y to SDL_CreateWindow, it has SDL choose the place instead of naming a
    /// coordinate.
    /// </summary>
    public const int Centered = 0x2FFF0000;

    /// <summary>Four bytes for each pixel: red, green, blue and opacity.</summary>
    public const uint Rgba32 = 0x16762004;

    private const string Library = "libSDL2-2.0.so.0";

    [LibraryImport(Library)]
    public static partial int SDL_Init(uint subsystems);

    [LibraryImport(Library)]
    public static partial void SDL_Quit();

    /// <summary>
    /// The text belongs to SDL, so the caller copies it and must not free it. A string as return
    /// type would have the marshaller free it. Later SDL calls can replace the text, so it is read
    /// before cleaning up.
    /// </summary>
    [LibraryImport(Library)]
    public static partial byte* SDL_GetError();

    [LibraryImport(Library, StringMarshalling = StringMarshalling.Utf8)]
    public static partial int SDL_SetHint(string name, string value);

    /// <summary>
    /// With overwrites at 0, a value that the player has set stays; with 1 it is replaced.
    /// </summary>
    [LibraryImport(Library, StringMarshalling = StringMarshalling.Utf8)]
    public static partial int SDL_setenv(string name, string value, int overwrites);

    [LibraryImport(Library)]
    public static partial byte* SDL_GetCurrentVideoDriver();

    [LibraryImport(Library, StringMarshalling = StringMarshalling.Utf8)]
    public static partial nint SDL_CreateWindow(string title, int x, int y, int width, int height, WindowFlags flags);

    [LibraryImport(Library)]
    public static partial WindowFlags SDL_GetWindowFlags(nint window);

    /// <summary>
    /// Returns 1 on success, unlike the functions here that return 0 for it. The structure goes in
    /// by ref because SDL reads the version in it before filling in the rest.
    /// </summary>
    [LibraryImport(Library)]
    public static partial int SDL_GetWindowWMInfo(nint window, ref SystemWindow info);

    [LibraryImport(Library)]
    public static partial int SDL_SetWindowFullscreen(nint window, WindowFlags mode);

    /// <summary>
    /// In the system's units, not pixels. SDL_GL_GetDrawableSize gives pixels: 1600 of them for a
    /// height of 800 units mean a density of 2.
    /// </summary>
    [LibraryImport(Library)]
    public static partial void SDL_GetWindowSize(nint window, out int width, out int height);

    [LibraryImport(Library)]
    public static partial void SDL_SetWindowSize(nint window, int width, int height);

    [LibraryImport(Library)]
    public static partial void SDL_GetWindowPosition(nint window, out int x, out int y);

    [LibraryImport(Library)]
    public static partial void SDL_SetWindowPosition(nint window, int x, int y);

    [LibraryImport(Library)]
    public static partial int SDL_GetWindowBordersSize(nint window, out int top, out int left, out int bottom, out int right);

    /// <summary>
    /// The surface uses the caller's pixels without copying them, so they must stay in memory until
    /// SDL_FreeSurface, which leaves them to the caller.
    /// </summary>
    [LibraryImport(Library)]
    public static partial nint SDL_CreateRGBSurfaceWithFormatFrom(nint pixels, int width, int height, int depth, int rowBytes, uint format);

    [LibraryImport(Library)]
    public static partial void SDL_SetWindowIcon(nint window, nint surface);

    [LibraryImport(Library)]
    public static partial void SDL_FreeSurface(nint surface);

    [LibraryImport(Library)]
    public static partial int SDL_GetWindowDisplayIndex(nint window);

    [LibraryImport(Library)]
    public static partial int SDL_GetDesktopDisplayMode(int display, out DisplayMode mode);

    [LibraryImport(Library)]
    public static partial int SDL_GetDisplayBounds(int display, out Area area);

    [LibraryImport(Library)]
    public static partial int SDL_GetDisplayUsableBounds(int display, out Area area);

    [LibraryImport(Library)]
    public static partial int SDL_GetDisplayDPI(int display, out float diagonal, out float horizontal, out float vertical);

    [LibraryImport(Library)]
    public static partial int SDL_GL_SetAttribute(GlAttribute attribute, int value);

    [LibraryImport(Library)]
    public static partial nint SDL_GL_CreateContext(nint window);

    [LibraryImport(Library)]
    public static partial void SDL_GL_DeleteContext(nint context);

    [LibraryImport(Library, StringMarshalling = StringMarshalling.Utf8)]
    public static partial nint SDL_GL_GetProcAddress(string name);

    [LibraryImport(Library)]
    public static partial void SDL_GL_GetDrawableSize(nint window, out int width, out int height);

    /// <summary>
    /// Applies to the current OpenGL context: 1 makes SDL_GL_SwapWindow wait for the screen, 0
    /// doesn't.
    /// </summary>
    [LibraryImport(Library)]
    public static partial int SDL_GL_SetSwapInterval(int interval);

    [LibraryImport(Library)]
    public static partial void SDL_GL_SwapWindow(nint window);

    [LibraryImport(Library)]
    public static partial void SDL_PumpEvents();

    /// <summary>
    /// Returns 1 with an event taken from the queue, or 0 if it is empty, so it can be called in a
    /// loop until then.
    /// </summary>
    [LibraryImport(Library)]
    public static partial int SDL_PollEvent(out SdlEvent next);

    [LibraryImport(Library)]
    public static partial int SDL_PushEvent(in SdlEvent next);

    [LibraryImport(Library)]
    public static partial byte SDL_EventState(SdlEvent.Kind type, int isEnabled);

    [LibraryImport(Library)]
    public static partial uint SDL_GetMouseState(out int x, out int y);

    [LibraryImport(Library)]
    public static partial int SDL_GetTouchDeviceType(long device);

    /// <summary>
    /// One byte for each scancode, not key code, 1 while held. The array is SDL's own and must not
    /// be freed.
    /// </summary>
    [LibraryImport(Library)]
    public static partial byte* SDL_GetKeyboardState(int* length);

    [LibraryImport(Library)]
    public static partial int SDL_GetKeyFromScancode(int scancode);

    [LibraryImport(Library)]
    public static partial void SDL_StartTextInput();

    [LibraryImport(Library)]
    public static partial void SDL_StopTextInput();

    [LibraryImport(Library)]
    public static partial void SDL_SetTextInputRect(in Area area);

    /// <summary>
    /// Unlike the text of SDL_GetError, this is a copy that the caller has to release with
    /// SDL_free.
    /// </summary>
    [LibraryImport(Library)]
    public static partial byte* SDL_GetClipboardText();

    [LibraryImport(Library, StringMarshalling = StringMarshalling.Utf8)]
    public static partial int SDL_SetClipboardText(string text);

    [LibraryImport(Library)]
    public static partial void SDL_free(void* memory);

    [Flags]
    public enum WindowFlags : uint
    {
        None = 0,
        OpenGl = 0x2,
        Hidden = 0x8,
        Resizable = 0x20,
        Minimized = 0x40,
        HasFocus = 0x200,
        /// <summary>
        /// Two bits, 0x1000 and 0x1: full screen at the desktop's resolution. A test for it has to
        /// compare both, as DesktopWindow.Has does, not just look for a result other than 0.
        /// </summary>
        FullScreen = 0x1001,
        HighDpi = 0x2000,
    }

    public enum GlAttribute
    {
        DepthSize = 6,
        StencilSize = 7,
        MajorVersion = 17,
        MinorVersion = 18,
        Profile = 21,
    }

    /// <summary>
    /// Passed straight to SDL as its rectangle, so the four ints must keep this order.
    /// </summary>
    public readonly record struct Area(int X, int Y, int Width, int Height);

    /// <summary>The window as an X11 desktop knows it.</summary>
    [StructLayout(LayoutKind.Explicit, Size = 72)]
    public struct SystemWindow
    {
        /// <summary>
        /// Three bytes of version and a four-byte kind of system fill the first 8 bytes; the 64
        /// after them depend on that kind. For X11 they begin with two 8-byte values, hence the
        /// offsets 8 and 16.
        /// </summary>
        [FieldOffset(0)] public byte MajorVersion;
        [FieldOffset(8)] public nint Display;
        [FieldOffset(16)] public nint Window;
    }

    [StructLayout(LayoutKind.Sequential)]
    public readonly struct DisplayMode
    {
        public readonly uint Format;
        public readonly int Width;
        public readonly int Height;
        /// <summary>
        /// In hertz, or 0 if the display doesn't tell.
        /// </summary>
        public readonly int RefreshRate;
        public readonly nint DriverData;
    }
}
