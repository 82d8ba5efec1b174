using Client.Data;

namespace Client.Net;

/// <summary>
/// Which update the game goes by. From before its first file is read a mark on the disk says that it is in use, and only a good end of the game takes
/// the mark away. Whoever starts and finds one counts a miss, and the update rests.
/// </summary>
internal static class UpdateChoice
{
    private const string Kind = "update";
    private static readonly TimeSpan Patience = TimeSpan.FromSeconds(3);

    /// <summary>What the disk didn't take.</summary>
    private static UpdateHistory? s_unsaved;

    /// <summary>Null for what came with the program.</summary>
    public static KnownUpdate? InUse { get; private set; }

    /// <summary>Of this program. Null when the disk refuses: then nothing is tried.</summary>
    public static WorkMark? Mark { get; private set; }

    /// <summary>The newest of the player's server, if the game has gone back from it because it had ended badly with it; else empty.</summary>
    public static string LeftBehind => Read().Newest is { } newest && newest.Name != InUse?.Name && newest.Misses != default ? newest.Name : "";

    /// <summary>By whose updates the game goes; empty before the first.</summary>
    public static string Server => Read().Server;

    private static string HistoryFile => ResourceLoaderBase.WriteablePath + "PatchStorage/updates.json";

    /// <summary>Before any content is read, and when the game starts anew.</summary>
    /// <param name="isGame">Others that read the content serve players of this machine's own server, and change nothing.</param>
    public static void Make(bool isGame)
    {
        if (Mark is { isUnderWay: true })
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

    /// <summary>Nothing speaks against the update: its mark goes.</summary>
    /// <param name="isGood">It has served the player, which speaks for it.</param>
    public static void Acquit(bool isGood)
    {
        if (Mark is { isUnderWay: true } mark)
        {
            if (isGood)
            {
                Change(static history => history.ComeHome(InUse!.Name));
            }
            mark.End();
        }
    }

    /// <summary>The next start goes without it, also one within this program.</summary>
    public static void GiveUp()
    {
        Change(static history => Miss(history, InUse!.Name));
        Acquit(isGood: false);
    }

    /// <summary>Null for one that never came here.</summary>
    public static KnownUpdate? Find(string name) => Read().Find(name);

    /// <summary>The player is on this server, whose players use this update, or what came with the program. False when files have yet to come.</summary>
    public static bool Follow(string server, string? name)
    {
        Change(history => history.Follow(server, name));
        return name is null || Find(name) is not null && PatchFolder.IsWhole(name);
    }

    /// <summary>Whether the game would go by other files if it started anew now.</summary>
    public static bool IsOutdated() => Mark is not null && Choose(Read(), isStart: false)?.Name != InUse?.Name;

    /// <summary>Back to what came with the program, from the next start on.</summary>
    public static void Forget() => Change(static _ => UpdateHistory.Empty);

    /// <summary>One window after the other.</summary>
    public static void Change(Func<UpdateHistory, UpdateHistory> change)
    {
        using var turn = WaitForTurn();
        var before = Read();
        var after = change(before);
        if (!ReferenceEquals(before, after) && after.ToString() != before.ToString())
        {
            s_unsaved = LocalStorageBase.Try(() => WholeFile.Write(HistoryFile, after.ToString())) ? null : after;
        }
    }

    private static UpdateHistory Begin(UpdateHistory history)
    {
        var isStart = Mark is null;
        var windows = WorkMark.FindAll(DataFolder.player.path, Kind);
        history = windows.Where(static window => window.IsLeft).Aggregate(history, static (history, window) => Miss(history, window.Name));
        Mark ??= WorkMark.Take(DataFolder.player.path, Kind);
        InUse = Mark is null ? null : Choose(history, isStart);
        Mark?.name = InUse?.Name ?? "";
        if (InUse is not null)
        {
            Mark!.Begin();
            LocalStorageBase.Try(Mark.Save);
        }
        if (history.Newest is { } newest && newest.Name != InUse?.Name)
        {
            var why = newest.Misses.IsResting ? "it has ended badly with it" : "the disk is full, or has damaged it";
            Debug.LogWarning($"The game goes without the update {newest.Name}: {why}");
        }
        history = (isStart ? history.Wait() : history).Tidy();
        PatchFolder.ClearAllBut([.. history.Updates.Select(static update => update.Name), .. windows.Select(static window => window.Name)]);
        return history;
    }

    /// <summary>In a running program nobody tries again what has failed.</summary>
    private static KnownUpdate? Choose(UpdateHistory history, bool isStart) =>
        history.Choose(update => (isStart || update.Misses == default || update.Name == InUse?.Name) && PatchFolder.IsWhole(update.Name));

    private static UpdateHistory Miss(UpdateHistory history, string name)
    {
        PatchFolder.Doubt(name);
        return history.Miss(name);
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
