using Client.Data;

namespace Client.Net;

/// <summary>
/// Chooses the update that the game uses. Before the game reads its first file, a marker on the disk records that the update is in use. The marker is
/// removed when the game ends normally or has run for a while. A start that finds one counts a crash, and the update is skipped for some starts.
/// </summary>
internal static class UpdateSelection
{
    private const string MarkerKind = "update";
    private static readonly TimeSpan s_lockTimeout = TimeSpan.FromSeconds(3);

    /// <summary>The history, if it couldn't be written to the disk.</summary>
    private static UpdateHistory? s_unsaved;

    /// <summary>The update in use; null if the game uses the files that came with the program.</summary>
    public static KnownUpdate? Current { get; private set; }

    /// <summary>The marker of this process. Null if it can't be written, and then no update is used; also null in programs other than the game.</summary>
    public static CrashMarker? Marker { get; private set; }

    /// <summary>The current update of the player's server, if the game doesn't use it because of crashes; else empty.</summary>
    public static string SkippedUpdate =>
        ReadHistory().ServerUpdate is { } serverUpdate && serverUpdate.Name != Current?.Name && serverUpdate.Crashes != default ? serverUpdate.Name : "";

    /// <summary>The server that the game last switched to, with or without an update; empty if there is none.</summary>
    public static string Server => ReadHistory().Server;

    private static string HistoryFile => ResourceLoaderBase.WriteablePath + "PatchStorage/updates.json";

    /// <summary>Called before any content is read, and when the game restarts.</summary>
    /// <param name="isGame">False for other programs that read the content. They use the updates of this machine's own server, and change nothing.</param>
    public static void Initialize(bool isGame)
    {
        // Before a restart, UpdateHealthCheck only leaves the marker if the update was at fault.
        if (Marker is { isInProgress: true })
        {
            RecordCurrentFailure();
        }
        if (ClientVersions.Base is { } programVersion)
        {
            if (isGame)
            {
                ModifyHistory(history => SelectAtStart(history.ForProgram(programVersion)));
            }
            else
            {
                (Marker, Current) = (null, ReadHistory().ForProgram(programVersion).Updates.FirstOrDefault(static update =>
                    update.SuccessfulRuns > 0 && Uri.TryCreate(update.Server, UriKind.Absolute, out var server) && server.IsLoopback));
            }
        }
        ResourceLoaderBase.PatchInUse = Current?.Name ?? "";
        ContentFiles.SetRoots(ResourceLoaderBase.PatchedAssetsPath, ContentFiles.basePath);
        if (isGame)
        {
            FightDigest.Update();
        }
    }

    /// <summary>Removes the update's marker, so that the next start doesn't count a crash.</summary>
    /// <param name="isSuccess">The game has worked with it, which is recorded in the history.</param>
    public static void ReleaseCrashMarker(bool isSuccess)
    {
        if (Marker is { isInProgress: true } marker)
        {
            if (isSuccess)
            {
                ModifyHistory(static history => history.RecordSuccess(Current!.Name));
            }
            marker.End();
        }
    }

    /// <summary>Counts a failure of the update in use, so that the next start skips it, also a restart within this process.</summary>
    public static void RecordCurrentFailure()
    {
        ModifyHistory(static history => RecordFailure(history, Current!.Name));
        ReleaseCrashMarker(isSuccess: false);
    }

    /// <summary>Null for an update that isn't in the history.</summary>
    public static KnownUpdate? Find(string name) => ReadHistory().Find(name);

    /// <summary>
    /// Records the update that the player's server uses, null for none; the game uses it after its next start. False when files have to be downloaded first.
    /// </summary>
    public static bool SwitchTo(string server, string? name)
    {
        ModifyHistory(history => history.SwitchTo(server, name));
        return name is null || Find(name) is not null && UpdateStorage.IsIntact(name);
    }

    /// <summary>Whether the game would use other files after a restart.</summary>
    public static bool NeedsRestart() => Marker is not null && FindUsable(ReadHistory(), isProgramStart: false)?.Name != Current?.Name;

    /// <summary>From the next start on, the game uses the files that came with the program.</summary>
    public static void Reset() => ModifyHistory(static _ => UpdateHistory.Empty);

    /// <summary>Changes the history. Other running games wait until it is written, but no longer than <see cref="s_lockTimeout"/>.</summary>
    public static void ModifyHistory(Func<UpdateHistory, UpdateHistory> change)
    {
        using var historyLock = WaitForLock();
        var before = ReadHistory();
        var after = change(before);
        if (!ReferenceEquals(before, after) && after.ToString() != before.ToString())
        {
            s_unsaved = LocalStorageBase.Try(() => AtomicFile.Write(HistoryFile, after.ToString())) ? null : after;
        }
    }

    private static UpdateHistory SelectAtStart(UpdateHistory history)
    {
        var isProgramStart = Marker is null;
        var markers = CrashMarker.FindAll(DataFolder.player.path, MarkerKind);
        history = markers.Where(static found => found.IsUnfinished).Aggregate(history, static (history, found) => RecordFailure(history, found.Name));
        Marker ??= CrashMarker.Create(DataFolder.player.path, MarkerKind);
        Current = Marker is null ? null : FindUsable(history, isProgramStart);
        Marker?.name = Current?.Name ?? "";
        if (Current is not null)
        {
            Marker!.Begin();
            LocalStorageBase.Try(Marker.Save);
        }
        if (history.ServerUpdate is { } serverUpdate && serverUpdate.Name != Current?.Name)
        {
            var reason = serverUpdate.Crashes.ShouldSkip ? "the game has crashed with it" : "the disk is full, or files of the update are damaged";
            Debug.LogWarning($"The update {serverUpdate.Name} isn't used: {reason}");
        }
        history = (isProgramStart ? history.OnProgramStarted() : history).RemoveUnneeded();
        UpdateStorage.DeleteAllExcept([.. history.Updates.Select(static update => update.Name), .. markers.Select(static found => found.Name)]);
        return history;
    }

    /// <summary>An update that has failed is only tried again when the program starts, not when the game restarts within it.</summary>
    private static KnownUpdate? FindUsable(UpdateHistory history, bool isProgramStart) =>
        history.FindUsable(update => (isProgramStart || update.Crashes == default || update.Name == Current?.Name) && UpdateStorage.IsIntact(update.Name));

    private static UpdateHistory RecordFailure(UpdateHistory history, string name)
    {
        UpdateStorage.RequestFullCheck(name);
        return history.RecordFailure(name);
    }

    private static UpdateHistory ReadHistory()
    {
        var history = s_unsaved ?? UpdateHistory.Empty;
        if (s_unsaved is null && File.Exists(HistoryFile))
        {
            LocalStorageBase.Try(() => history = UpdateHistory.Parse(File.ReadAllText(HistoryFile)));
        }
        return history;
    }

    private static IDisposable? WaitForLock()
    {
        var stopwatch = System.Diagnostics.Stopwatch.StartNew();
        IDisposable? historyLock;
        while ((historyLock = UpdateStorage.TryLock("updates")) is null && stopwatch.Elapsed < s_lockTimeout)
        {
            Thread.Sleep(10);
        }
        return historyLock;
    }
}
