using System.IO.MemoryMappedFiles;
using System.Runtime.InteropServices;
using System.Text;

namespace EngineApi;

/// <summary>The work that a process is doing, or was doing when it ended.</summary>
/// <param name="HasProcessEnded">Whether the process has ended. If not, it is a game that is still running.</param>
public readonly record struct CrashMarkerStatus(string Name, bool IsInProgress, bool HasFrozen, bool HasProcessEnded)
{
    /// <summary>Whether the work was never finished, or has stopped responding.</summary>
    public bool IsUnfinished => IsInProgress && (HasProcessEnded || HasFrozen);
}

/// <summary>
/// Records in a file whether some work is in progress. That costs next to nothing, and stays true however the process ends: the file is mapped into
/// memory, and the system keeps its content. Each process has a file of its own, which <see cref="FindAll"/> deletes once the process has ended.
/// </summary>
public sealed unsafe class CrashMarker
{
    /// <summary>In characters.</summary>
    public const int MaxNameLength = 300;

    private const int NameBytes = 3 * MaxNameLength;
    private const int MaxProcesses = 16;
    private const string FileExtension = ".work";

    /// <summary>After this many checks, one a second, without any progress, the work counts as frozen.</summary>
    private const int ChecksUntilFrozen = 5;

    /// <summary>After this many checks without progress, the player may be closing the game because it doesn't respond.</summary>
    private const int ChecksUntilUnresponsive = 2;

    private static readonly TimeSpan s_checkInterval = TimeSpan.FromSeconds(1);

    /// <summary>Marks work as in progress until this scope is disposed.</summary>
    public readonly ref struct WorkScope
    {
        private readonly CrashMarker? _marker;

        internal WorkScope(CrashMarker? marker)
        {
            _marker = marker;
            marker?.Begin();
        }

        public void Dispose() => _marker?.End();
    }

    /// <summary>The beginning of the file, followed by the name.</summary>
    private struct State
    {
        public int WorkCount;
        public int HasFrozen;
    }

    private readonly MemoryMappedFile _file;
    private readonly MemoryMappedViewAccessor _view;
    private readonly State* _state;
    private readonly Timer _timer;
    private int _progress;
    private int _lastProgress;
    private int _checksWithoutProgress;

    private CrashMarker(FileStream file)
    {
        // Written normally first: a full disk causes an exception here, but would crash the game when the mapped memory is written.
        file.Write(new byte[sizeof(State) + NameBytes]);
        file.Flush();
        _file = MemoryMappedFile.CreateFromFile(file, null, 0, MemoryMappedFileAccess.ReadWrite, HandleInheritability.None, false);
        _view = _file.CreateViewAccessor();
        byte* start = null;
        // Never released: other threads may use it until the very end.
        _view.SafeMemoryMappedViewHandle.AcquirePointer(ref start);
        _state = (State*)start;
        _timer = new(_ => CheckProgress(), null, s_checkInterval, s_checkInterval);
    }

    public bool isInProgress => _state->WorkCount > 0;

    /// <summary>Whether work is in progress, but for some seconds none has begun or called <see cref="ReportProgress"/>.</summary>
    public bool hasFrozen => _checksWithoutProgress >= ChecksUntilFrozen && _progress == _lastProgress;

    /// <summary>The name under which work is recorded from now on.</summary>
    public string name
    {
        set
        {
            var nameBytes = new Span<byte>(_state + 1, NameBytes);
            nameBytes.Clear();
            Encoding.UTF8.GetBytes(value, nameBytes);
        }
    }

    /// <summary>Creates a file for this process; null if that isn't possible.</summary>
    /// <param name="kind">The beginning of the file's name.</param>
    public static CrashMarker? Create(string folder, string kind)
    {
        for (var number = 1; number <= MaxProcesses; number++)
        {
            var path = Path.Combine(folder, $"{kind}-{number}{FileExtension}");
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

    /// <summary>Finds the work of all processes. The work of ended processes is only returned once, since their files are deleted.</summary>
    public static List<CrashMarkerStatus> FindAll(string folder, string kind)
    {
        List<CrashMarkerStatus> found = [];
        foreach (var path in Directory.GetFiles(folder, $"{kind}-*{FileExtension}"))
        {
            // The file of a running process can't be opened exclusively.
            using var exclusive = Open(path, FileMode.Open, FileShare.None, FileOptions.DeleteOnClose);
            using var shared = exclusive is null ? Open(path, FileMode.Open, FileShare.ReadWrite) : null;
            var bytes = new byte[sizeof(State) + NameBytes];
            _ = (exclusive ?? shared)?.ReadAtLeast(bytes, bytes.Length, false);
            var state = MemoryMarshal.Read<State>(bytes);
            found.Add(
                new(Encoding.UTF8.GetString(bytes.AsSpan(sizeof(State))).TrimEnd('\0'), state.WorkCount > 0, state.HasFrozen != 0, exclusive is not null));
        }
        return found;
    }

    /// <summary>Also works without a marker, since the disk may not have allowed one.</summary>
    public static WorkScope StartWork(CrashMarker? marker) => new(marker);

    /// <summary>Can be called from any thread, and can be nested.</summary>
    public void Begin()
    {
        _progress++;
        Interlocked.Increment(ref _state->WorkCount);
    }

    public void End() => Interlocked.Decrement(ref _state->WorkCount);

    /// <summary>Writes the file to the disk, so that the marker survives a power cut. That takes a moment.</summary>
    public void Save() => _view.Flush();

    /// <summary>Reports that the work is still making progress. Long work must call it now and then, or it counts as frozen.</summary>
    public void ReportProgress() => _progress++;

    /// <summary>Call it when the process is being ended from outside. Unfinished work isn't to blame for that, unless it has stopped responding.</summary>
    public void MarkProcessTerminated()
    {
        if (Volatile.Read(ref _checksWithoutProgress) < ChecksUntilUnresponsive)
        {
            // Far below 0, since other threads may begin and end work until the very end.
            Interlocked.Add(ref _state->WorkCount, int.MinValue / 2);
        }
    }

    private static FileStream? Open(string path, FileMode mode, FileShare share, FileOptions options = FileOptions.None)
    {
        try
        {
            // Unbuffered: on a full disk, the buffer would cause another exception when the file is closed.
            return new(path, mode, FileAccess.ReadWrite, share, bufferSize: 0, options);
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            return null;
        }
    }

    /// <summary>Runs on another thread, since the working one may be frozen.</summary>
    private void CheckProgress()
    {
        _checksWithoutProgress = _state->WorkCount > 0 && _progress == _lastProgress ? _checksWithoutProgress + 1 : 0;
        _lastProgress = _progress;
        _state->HasFrozen = _checksWithoutProgress >= ChecksUntilFrozen ? 1 : 0;
    }
}
