using Client.Data;

namespace Client.Net;

/// <summary>
/// Chooses the update that the game uses. Before the game reads its first file, a mark on the disk says that it is in use, and only a regular end of
/// the game removes the mark. A start that finds one counts a crash, and the update is skipped for some starts.
/// </summary>
internal static class UpdateSelection
{
    private const string Kind = "update";
    private static readonly TimeSpan Patience = TimeSpan.FromSeconds(3);

    /// <summary>The history, if it couldn't be written to the disk.</summary>
    private static UpdateHistory? s_unsaved;

    /// <summary>Null for the files that came with the program.</summary>
    public static KnownUpdate? InUse { get; private set; }

    /// <summary>The mark of this process. Null when it can't be written: then no update is used.</summary>
    public static CrashMarker? Mark { get; private set; }

    /// <summary>The newest update of the player's server, if the game doesn't use it because it has crashed with it; else empty.</summary>
    public static string LeftBehind => Read().Newest is { } newest && newest.Name != InUse?.Name && newest.Misses != default ? newest.Name : "";

    /// <summary>The server whose updates the game uses; empty before the first.</summary>
    public static string Server => Read().Server;

    private static string HistoryFile => ResourceLoaderBase.WriteablePath + "PatchStorage/updates.json";

    /// <summary>Called before any content is read, and when the game restarts.</summary>
    /// <param name="isGame">False for other programs that read the content. They use the updates of this machine's own server, and change nothing.</param>
    public static void Make(bool isGame)
    {
        if (Mark is { isInProgress: true })
        {
            GiveUp();
        }
        if (ClientVersions.Base is { } program)
        {
            if (isGame)
            {
                Change(history => Begin(history.For(program)));
            }
            else
            {
                (Mark, InUse) = (null, Read().For(program).Updates.FirstOrDefault(static update =>
                    update.Homecomings > 0 && Uri.TryCreate(update.Server, UriKind.Absolute, out var server) && server.IsLoopback));
            }
        }
        ResourceLoaderBase.PatchInUse = InUse?.Name ?? "";
        ContentFiles.SetRoots(ResourceLoaderBase.PatchedAssetsPath, ContentFiles.basePath);
    }

    /// <summary>Removes the update's mark, so that the next start doesn't count a crash.</summary>
    /// <param name="isGood">The game has worked with it, which is remembered.</param>
    public static void Confirm(bool isGood)
    {
        if (Mark is { isInProgress: true } marker)
        {
            if (isGood)
            {
                Change(static history => history.RecordSuccess(InUse!.Name));
            }
            marker.End();
        }
    }

    /// <summary>Counts a crash, so that the next start skips the update, also a restart within this process.</summary>
    public static void GiveUp()
    {
        Change(static history => Miss(history, InUse!.Name));
        Confirm(isGood: false);
    }

    /// <summary>Null for an update that was never installed here.</summary>
    public static KnownUpdate? Find(string name) => Read().Find(name);

    /// <summary>Switches to the update that the player's server uses, null for none. False when files have to be downloaded first.</summary>
    public static bool Follow(string server, string? name)
    {
        Change(history => history.Follow(server, name));
        return name is null || Find(name) is not null && PatchFolder.IsWhole(name);
    }

    /// <summary>Whether the game would use other files after a restart.</summary>
    public static bool IsOutdated() => Mark is not null && Choose(Read(), isStart: false)?.Name != InUse?.Name;

    /// <summary>From the next start on, the game uses the files that came with the program.</summary>
    public static void Forget() => Change(static _ => UpdateHistory.Empty);

    /// <summary>Changes the history. Windows take turns.</summary>
    public static void Change(Func<UpdateHistory, UpdateHistory> change)
    {
        using var turn = WaitForTurn();
        var before = Read();
        var after = change(before);
        if (!ReferenceEquals(before, after) && after.ToString() != before.ToString())
        {
            s_unsaved = LocalStorageBase.Try(() => AtomicFile.Write(HistoryFile, after.ToString())) ? null : after;
        }
    }

    private static UpdateHistory Begin(UpdateHistory history)
    {
        var isStart = Mark is null;
        var windows = CrashMarker.FindAll(DataFolder.player.path, Kind);
        history = windows.Where(static window => window.IsLeft).Aggregate(history, static (history, window) => Miss(history, window.Name));
        Mark ??= CrashMarker.Create(DataFolder.player.path, Kind);
        InUse = Mark is null ? null : Choose(history, isStart);
        Mark?.name = InUse?.Name ?? "";
        if (InUse is not null)
        {
            Mark!.Begin();
            LocalStorageBase.Try(Mark.Save);
        }
        if (history.Newest is { } newest && newest.Name != InUse?.Name)
        {
            var why = newest.Misses.IsResting ? "the game has crashed with it" : "the disk is full, or its files are damaged";
            Debug.LogWarning($"The update {newest.Name} isn't used: {why}");
        }
        history = (isStart ? history.Wait() : history).Tidy();
        PatchFolder.ClearAllBut([.. history.Updates.Select(static update => update.Name), .. windows.Select(static window => window.Name)]);
        return history;
    }

    /// <summary>An update that has failed is only tried again when the program starts, not when the game restarts within it.</summary>
    private static KnownUpdate? Choose(UpdateHistory history, bool isStart) =>
        history.Choose(update => (isStart || update.Misses == default || update.Name == InUse?.Name) && PatchFolder.IsWhole(update.Name));

    private static UpdateHistory Miss(UpdateHistory history, string name)
    {
        PatchFolder.MarkSuspect(name);
        return history.RecordFailure(name);
    }

    private static UpdateHistory Read()
    {
        var history = s_unsaved ?? UpdateHistory.Empty;
        if (s_unsaved is null && File.Exists(HistoryFile))
        {
            LocalStorageBase.Try(() => history = UpdateHistory.Parse(File.ReadAllText(HistoryFile)));
        }
        return history;
    }

    private static IDisposable? WaitForTurn()
    {
        var wait = System.Diagnostics.Stopwatch.StartNew();
        IDisposable? turn;
        while ((turn = PatchFolder.Lock("updates")) is null && wait.Elapsed < Patience)
        {
            Thread.Sleep(10);
        }
        return turn;
    }
}
