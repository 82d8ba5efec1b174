using System.Runtime.InteropServices;

namespace EngineApi;

/// <summary>
/// Watches the mouse while frames are slow. The window library only tells where it is when a frame begins: a stroke would begin where it has
/// got to by then, and a short click wouldn't be seen at all.
/// </summary>
internal sealed class PointerTrail
{
    private const string Library = "libX11.so.6";
    private const int Pause = 3;

    private readonly Queue<Change> _changes = new();
    private readonly ManualResetEventSlim _isWanted = new();
    private Thread? _thread;
    private volatile bool _hasFailed;

    /// <summary>Where the mouse was on the whole screen when a button changed, and which buttons were held then: 1 left, 2 middle, 4 right.</summary>
    public readonly record struct Change(int X, int Y, int Buttons);

    /// <summary>Call it each frame.</summary>
    public void Watch(bool isWanted)
    {
        if (isWanted == _isWanted.IsSet || _hasFailed)
        {
            return;
        }
        if (!isWanted)
        {
            _isWanted.Reset();
            return;
        }
        lock (_changes)
        {
            _changes.Clear();
        }
        _isWanted.Set();
        if (_thread is null)
        {
            _thread = new Thread(Run) { IsBackground = true, Name = "Pointer" };
            _thread.Start();
        }
    }

    /// <summary>The next change up to the moment at which these buttons were held. What came after that belongs to the next frame.</summary>
    public bool TryTake(int held, out Change change)
    {
        lock (_changes)
        {
            change = default;
            return _changes.Any(later => later.Buttons == held) && _changes.TryDequeue(out change);
        }
    }

    private void Run()
    {
        try
        {
            var display = XOpenDisplay(0);
            var root = display == 0 ? 0 : XDefaultRootWindow(display);
            for (var before = -1; display != 0; Thread.Sleep(Pause))
            {
                if (!_isWanted.IsSet)
                {
                    _isWanted.Wait();
                    before = -1;
                }
                _ = XQueryPointer(display, root, out _, out _, out var x, out var y, out _, out _, out var state);
                var buttons = (int)(state >> 8) & 7;
                if (before >= 0 && buttons != before)
                {
                    lock (_changes)
                    {
                        _changes.Enqueue(new(x, y, buttons));
                    }
                }
                before = buttons;
            }
        }
        catch (DllNotFoundException)
        {
            // Another kind of desktop: strokes begin where the frame sees them.
        }
        _hasFailed = true;
    }

    [DllImport(Library)] private static extern nint XOpenDisplay(nint name);

    [DllImport(Library)] private static extern nint XDefaultRootWindow(nint display);

    [DllImport(Library)]
    private static extern int XQueryPointer(nint display, nint window, out nint root, out nint child, out int rootX, out int rootY, out int x, out int y, out uint state);
}
