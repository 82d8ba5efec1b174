using System.Collections.Concurrent;
using System.Globalization;
using System.Text;

namespace Client.Core;

/// <summary>
/// The file "log.txt", which takes lines from any thread. The file of the previous run is kept as "log_old.txt".
/// </summary>
internal sealed class LogFile
{
    /// <summary>Characters that are kept while the file can't be written; beyond that the oldest are dropped.</summary>
    private const int MaxUnwrittenCharacters = 1 << 20;

    /// <summary>Characters in one run, so that the log never fills the disk. Other players in a match can make a game log a lot.</summary>
    private const int MaxCharactersPerRun = 16 << 20;

    private readonly ConcurrentQueue<LogItem> _pending = new();
    private readonly StringBuilder _unwritten = new();
    private int _remainingCharacters = MaxCharactersPerRun;
    private bool _isFailing;

    /// <summary>Starts a new file. Exceptions reach the caller.</summary>
    public LogFile(string folder, string product, DateTime now)
    {
        Path = folder + "/log.txt";
        var old = folder + "/log_old.txt";
        // Deleted even if no newer log replaces it: players would take the log of an older run for that of the previous one.
        File.Delete(old);
        if (File.Exists(Path))
        {
            // Overwrites, since another instance of the game may start at the same moment.
            File.Move(Path, old, true);
        }
        File.WriteAllText(Path, string.Create(CultureInfo.InvariantCulture, $"[{product}] - {now:yyyy/MM/dd HH:mm:ss}\n"));
    }

    public string Path { get; }

    public void Add(LogItem item) => _pending.Enqueue(item);

    /// <summary>Writes all waiting lines. If that fails, they are kept, and the first of several failures in a row returns the reason.</summary>
    public string? Write()
    {
        lock (_unwritten)
        {
            while (_pending.TryDequeue(out var item))
            {
                if (_remainingCharacters > 0)
                {
                    var line = item.ToString();
                    _unwritten.Append(line).Append('\n');
                    _remainingCharacters -= line.Length;
                    _unwritten.Append(_remainingCharacters > 0 ? "" : "The log is full; further lines are dropped.\n");
                }
            }
            if (_unwritten.Length == 0)
            {
                return null;
            }
            try
            {
                File.AppendAllText(Path, _unwritten.ToString());
                _unwritten.Clear();
                _isFailing = false;
                return null;
            }
            catch (Exception e) when (e is IOException or UnauthorizedAccessException)
            {
                _unwritten.Remove(0, Math.Max(0, _unwritten.Length - MaxUnwrittenCharacters));
                var reason = _isFailing ? null : e.Message;
                _isFailing = true;
                return reason;
            }
        }
    }
}
