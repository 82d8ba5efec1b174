using System.Globalization;
using System.Text;
using System.Threading.Channels;

namespace Server;

/// <summary>
/// The operator's log, on the terminal and in "log/server.log". Any thread may write to it: nobody waits for the disk, or for a terminal that the
/// operator has paused.
/// </summary>
public sealed class ServerLog : IDisposable
{
    private const int MaxWaitingEntries = 1000;
    private static readonly TimeSpan s_closeTimeout = TimeSpan.FromSeconds(2);

    private readonly Channel<(DateTime Time, string Text)> _entries =
        Channel.CreateBounded<(DateTime, string)>(new BoundedChannelOptions(MaxWaitingEntries) { FullMode = BoundedChannelFullMode.DropWrite });
    private readonly Task _writing;

    public ServerLog(string dataFolder) => _writing = Task.Run(() => WriteEntries(new LogFile(dataFolder, "server.log")));

    public void Write(string text) => _entries.Writer.TryWrite((DateTime.Now, text));

    /// <summary>Writes what is waiting.</summary>
    public void Dispose()
    {
        _entries.Writer.Complete();
        _writing.Wait(s_closeTimeout);
    }

    /// <summary>
    /// Texts may contain what players have written. So that nobody can forge an entry, only the first line of each begins with the time, and the
    /// others are indented. Codes for the terminal are removed, and characters that change the direction of the text. Half a surrogate pair, which no
    /// file takes, becomes a replacement character.
    /// </summary>
    private static string Clean(string text) => string.Concat(text.ReplaceLineEndings("\n    ").EnumerateRunes().Where(static character =>
        character.Value == '\n' || !Rune.IsControl(character) && Rune.GetUnicodeCategory(character) != UnicodeCategory.Format));

    private async Task WriteEntries(LogFile file)
    {
        // The system's journal has its own times.
        var isInJournal = Console.IsOutputRedirected && Environment.GetEnvironmentVariable("JOURNAL_STREAM") is not null;
        await foreach (var (time, text) in _entries.Reader.ReadAllAsync().ConfigureAwait(false))
        {
            var entry = Clean(text);
            var entryWithTime = string.Create(CultureInfo.InvariantCulture, $"{time:yyyy-MM-dd HH:mm:ss} {entry}");
            TryWrite(() => Console.WriteLine(isInJournal ? entry : entryWithTime));
            TryWrite(() => file.Append(entryWithTime));
        }
    }

    /// <summary>The disk may be full, or the terminal closed. The other one still gets the entry.</summary>
    private static void TryWrite(Action write)
    {
        try
        {
            write();
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
        }
    }
}
