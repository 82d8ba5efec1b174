/*
 * Looks up which monitor of an X11 desktop contains a point, and returns its size and refresh
 * rate. Find takes the connection from X11.Find, gets the lists of monitors and modes from XRandR
 * and goes through the monitors; GetRefreshRate works out the rate from the timings of the mode
 * that the monitor uses. The lists are native memory that has to be freed here, and the structs
 * are views of it with the field offsets of 64-bit systems.
 */
using System.Runtime.InteropServices;

namespace EngineApi;

/// <summary>Asks X11 how a monitor is set. SDL only does so when one is connected, but another refresh rate may be chosen later.</summary>
internal static unsafe partial class X11Monitor
{
    private const string Library = "libXrandr.so.2";

    /// <summary>Null on other desktops, or if no monitor shows this place.</summary>
    public static Resolution? Find(nint window, Vector2 place)
    {
        var (display, _) = X11.Find(window);
        var all = display == 0 ? null : XRRGetScreenResourcesCurrent(display, XDefaultRootWindow(display));
        if (all == null)
        {
            return null;
        }
        Resolution? found = null;
        foreach (var id in new ReadOnlySpan<nint>(all->Monitors, all->MonitorCount))
        {
            var monitor = XRRGetCrtcInfo(display, all, id);
            if (monitor == null)
            {
                continue;
            }
            // The loop goes on after a match, so that each monitor's data and then the lists are
            // freed. Where monitors overlap, as when one mirrors another, the last one counts.
            if (new Rect(monitor->X, monitor->Y, monitor->Width, monitor->Height).Contains(place))
            {
                found = new((int)monitor->Width, (int)monitor->Height, GetRefreshRate(all, monitor->Mode));
            }
            XRRFreeCrtcInfo(monitor);
        }
        XRRFreeScreenResources(all);
        return found;
    }

    /// <summary>
    /// Gives 0 if the mode isn't in the list or has no totals to divide by.
    /// </summary>
    private static int GetRefreshRate(Resources* all, nint id)
    {
        foreach (var mode in new ReadOnlySpan<Mode>(all->Modes, all->ModeCount))
        {
            if (mode.Id == id && mode.TotalWidth * mode.TotalHeight > 0)
            {
                // The totals include the blanking around the picture: 148,500,000 / (2200 * 1125)
                // is 60. Dividing as double lets 59.94 become 60, where whole numbers would give
                // 59.
                return (int)Math.Round((double)mode.PixelsPerSecond / (mode.TotalWidth * mode.TotalHeight));
            }
        }
        return 0;
    }

    [LibraryImport("libX11.so.6")]
    private static partial nint XDefaultRootWindow(nint display);

    [LibraryImport(Library)]
    private static partial Resources* XRRGetScreenResourcesCurrent(nint display, nint window);

    [LibraryImport(Library)]
    private static partial void XRRFreeScreenResources(Resources* resources);

    [LibraryImport(Library)]
    private static partial Monitor* XRRGetCrtcInfo(nint display, Resources* resources, nint monitor);

    [LibraryImport(Library)]
    private static partial void XRRFreeCrtcInfo(Monitor* monitor);

    // Only the fields that are needed here.
    [StructLayout(LayoutKind.Explicit)]
    private readonly struct Resources
    {
        [FieldOffset(16)] public readonly int MonitorCount;
        [FieldOffset(24)] public readonly nint* Monitors;
        [FieldOffset(48)] public readonly int ModeCount;
        [FieldOffset(56)] public readonly Mode* Modes;
    }

    [StructLayout(LayoutKind.Explicit)]
    private readonly struct Monitor
    {
        [FieldOffset(8)] public readonly int X;
        [FieldOffset(12)] public readonly int Y;
        [FieldOffset(16)] public readonly uint Width;
        [FieldOffset(20)] public readonly uint Height;
        [FieldOffset(24)] public readonly nint Mode;
    }

    /// <summary>
    /// The size has to be exact, as the span steps from one mode to the next by it, though the last
    /// field read here ends at byte 52.
    /// </summary>
    [StructLayout(LayoutKind.Explicit, Size = 80)]
    private readonly struct Mode
    {
        [FieldOffset(0)] public readonly nint Id;
        [FieldOffset(16)] public readonly nint PixelsPerSecond;
        [FieldOffset(32)] public readonly uint TotalWidth;
        [FieldOffset(48)] public readonly uint TotalHeight;
    }
}
