using System.IO.MemoryMappedFiles;
using System.Runtime.InteropServices;
using System.Text;

namespace EngineApi;

/// <summary>What a run of the program is at, or was when it ended.</summary>
/// <param name="HasEnded">Otherwise its window is still there.</param>
public readonly record struct FoundWork(string Name, bool IsUnderWay, bool HasFrozen, bool HasEnded)
{
    /// <summary>It wasn't finished, or stands still.</summary>
    public bool IsLeft => IsUnderWay && (HasEnded || HasFrozen);
}

/// <summary>
/// Says on the disk whether some work is under way. Telling it costs next to nothing, and it stays true however the program ends: the file lies in
/// memory, and the system keeps it. Each window has one of its own, for as long as it runs.
/// </summary>
public sealed unsafe class WorkMark
{
    /// <summary>In letters.</summary>
    public const int LongestName = 300;

    private const int NameBytes = 3 * LongestName;
    private const int MostWindows = 16;
    private const string Ending = ".work";

    /// <summary>Looks, one a second, that find the same work as before.</summary>
    private const int LooksUntilFrozen = 5;

    /// <summary>Such looks after which somebody may end the program because of it.</summary>
    private const int LooksUntilImpatient = 2;

    private static readonly TimeSpan s_pause = TimeSpan.FromSeconds(1);

    /// <summary>Begins with it, and ends when disposed.</summary>
    public readonly ref struct Shift
    {
        private readonly WorkMark? _mark;

        internal Shift(WorkMark? mark)
        {
            _mark = mark;
            mark?.Begin();
        }

        public void Dispose() => _mark?.End();
    }

    /// <summary>What the file begins with. Behind it comes the name.</summary>
    private struct State
    {
        public int UnderWay;
        public int HasFrozen;
    }

    private readonly MemoryMappedFile _file;
    private readonly MemoryMappedViewAccessor _view;
    private readonly State* _state;
    private readonly Timer _watch;
    private int _begun;
    private int _seen;
    private int _looks;

    private WorkMark(FileStream file)
    {
        // Written the ordinary way first: a full disk is an error here, and would be the end of the program later.
        file.Write(new byte[sizeof(State) + NameBytes]);
        file.Flush();
        _file = MemoryMappedFile.CreateFromFile(file, null, 0, MemoryMappedFileAccess.ReadWrite, HandleInheritability.None, false);
        _view = _file.CreateViewAccessor();
        byte* start = null;
        // Never given back: others may be at work until the very end.
        _view.SafeMemoryMappedViewHandle.AcquirePointer(ref start);
        _state = (State*)start;
        _watch = new(_ => Look(), null, s_pause, s_pause);
    }

    public bool isUnderWay => _state->UnderWay > 0;

    /// <summary>Nobody has begun anything for some seconds, nor said that it goes on.</summary>
    public bool hasFrozen => _looks >= LooksUntilFrozen && _begun == _seen;

    /// <summary>Of the work that may be under way from now on.</summary>
    public string name
    {
        set
        {
            var place = new Span<byte>(_state + 1, NameBytes);
            place.Clear();
            Encoding.UTF8.GetBytes(value, place);
        }
    }

    /// <summary>Null when the disk refuses.</summary>
    /// <param name="kind">What the files' names begin with.</param>
    public static WorkMark? Take(string folder, string kind)
    {
        for (var window = 1; window <= MostWindows; window++)
        {
            var path = Path.Combine(folder, $"{kind}-{window}{Ending}");
            if (!File.Exists(path) && Open(path, FileMode.CreateNew, FileShare.ReadWrite) is { } file)
            {
                try
                {
                    return new(file);
                }
                catch (IOException e)
                {
                    Debug.LogWarning(e.Message);
                    file.Dispose();
                    File.Delete(path);
                    return null;
                }
            }
        }
        return null;
    }

    /// <summary>The work of all runs. That of those who have ended is told once.</summary>
    public static List<FoundWork> FindAll(string folder, string kind)
    {
        List<FoundWork> found = [];
        foreach (var path in Directory.GetFiles(folder, $"{kind}-*{Ending}"))
        {
            // A running window shares its file, and lets nobody have it alone.
            using var alone = Open(path, FileMode.Open, FileShare.None, FileOptions.DeleteOnClose);
            using var shared = alone is null ? Open(path, FileMode.Open, FileShare.ReadWrite) : null;
            var bytes = new byte[sizeof(State) + NameBytes];
            _ = (alone ?? shared)?.ReadAtLeast(bytes, bytes.Length, false);
            var state = MemoryMarshal.Read<State>(bytes);
            found.Add(new(Encoding.UTF8.GetString(bytes.AsSpan(sizeof(State))).TrimEnd('\0'), state.UnderWay > 0, state.HasFrozen != 0, alone is not null));
        }
        return found;
    }

    /// <summary>Also without a mark, where the disk has refused it.</summary>
    public static Shift Work(WorkMark? mark) => new(mark);

    /// <summary>From any thread, and once more within each other.</summary>
    public void Begin()
    {
        _begun++;
        Interlocked.Increment(ref _state->UnderWay);
    }

    public void End() => Interlocked.Decrement(ref _state->UnderWay);

    /// <summary>After this a power cut leaves it, too. That takes a moment.</summary>
    public void Save() => _view.Flush();

    /// <summary>Work that lasts says so now and then, or it seems to stand still.</summary>
    public void GoOn() => _begun++;

    /// <summary>Somebody ends the program from outside, wherever it is. That says nothing against the work, unless it stands still.</summary>
    public void Excuse()
    {
        if (Volatile.Read(ref _looks) < LooksUntilImpatient)
        {
            // Others go on with it until the very end.
            Interlocked.Add(ref _state->UnderWay, int.MinValue / 2);
        }
    }

    private static FileStream? Open(string path, FileMode mode, FileShare share, FileOptions options = FileOptions.None)
    {
        try
        {
            // Without a buffer, which a full disk would refuse once more when the file is closed.
            return new(path, mode, FileAccess.ReadWrite, share, bufferSize: 0, options);
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            return null;
        }
    }

    /// <summary>On another thread, since the one that works may stand still.</summary>
    private void Look()
    {
        _looks = _state->UnderWay > 0 && _begun == _seen ? _looks + 1 : 0;
        _seen = _begun;
        _state->HasFrozen = _looks >= LooksUntilFrozen ? 1 : 0;
    }
}
