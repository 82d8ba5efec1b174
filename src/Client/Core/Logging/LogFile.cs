using System.Collections.Concurrent;
using System.Globalization;
using System.Text;

namespace Client.Core;

/// <summary>
/// The file "log.txt", which takes lines from any thread. The file of the previous run is kept as "log_old.txt".
/// </summary>
internal sealed class LogFile
{
    /// <summary>While the file can't be written, the oldest of more characters than this are given up.</summary>
    private const int MostUnwritten = 1 << 20;

    /// <summary>Of characters in one run, so that nobody's disk fills up. Others in a match can make a game say much.</summary>
    private const int MostWritten = 16 << 20;

    private readonly ConcurrentQueue<LogItem> _waiting = new();
    private readonly StringBuilder _unwritten = new();
    private int _left = MostWritten;
    private bool _failing;

    /// <summary>Starts a new file. An error reaches the caller.</summary>
    public LogFile(string folder, string product, DateTime now)
    {
        Path = folder + "/log.txt";
        var old = folder + "/log_old.txt";
        // Also when the last run's was taken away: an older one would pass for it.
        File.Delete(old);
        if (File.Exists(Path))
        {
            // Another game on this machine may begin at the same moment.
            File.Move(Path, old, true);
        }
        File.WriteAllText(Path, string.Create(CultureInfo.InvariantCulture, $"[{product}] - {now:yyyy/MM/dd HH:mm:ss}\n"));
    }

    public string Path { get; }

    public void Add(LogItem item) => _waiting.Enqueue(item);

    /// <summary>Writes all lines that wait. If it can't, they wait on, and the reason is answered once.</summary>
    public string? Write()
    {
        lock (_unwritten)
        {
            while (_waiting.TryDequeue(out var item))
            {
                if (_left > 0)
                {
                    var line = item.ToString();
                    _unwritten.Append(line).Append('\n');
                    _left -= line.Length;
                    _unwritten.Append(_left > 0 ? "" : "The log is full. What comes later isn't written down.\n");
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
                _failing = false;
                return null;
            }
            catch (Exception e) when (e is IOException or UnauthorizedAccessException)
            {
                _unwritten.Remove(0, Math.Max(0, _unwritten.Length - MostUnwritten));
                var reason = _failing ? null : e.Message;
                _failing = true;
                return reason;
            }
        }
    }
}
