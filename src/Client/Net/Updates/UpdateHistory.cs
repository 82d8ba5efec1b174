using System.Text.Json;
using System.Text.Json.Serialization;
using Client.Data;

namespace Client.Net;

/// <summary>The life of an update: it comes, and then it has shown that players can use it, or that they can't.</summary>
[JsonConverter(typeof(JsonStringEnumConverter<UpdateState>))]
internal enum UpdateState
{
    New,
    Proven,

    /// <summary>Remembered, so that it is never taken again.</summary>
    Rejected,
}

/// <param name="Name">The version and the digest of its list: what was corrected under the same number is another update.</param>
/// <param name="IsOnTrial">A game uses it, and has yet to show the screen to which it is on its way. However that game ends, it counts.</param>
/// <param name="IsFrozen">When last heard of, that game stood still.</param>
/// <param name="Deaths">Trials that ended without the screen.</param>
internal sealed record KnownUpdate(string Name, UpdateState State, bool IsOnTrial = false, bool IsFrozen = false, int Deaths = 0)
{
    [JsonIgnore]
    public Version? Version => Net.Version.TryParse(Name.Split('-')[0]);

    public static string NameOf(Version version, string? digest) => $"{version}-{digest}";
}

/// <summary>All updates that this machine remembers. Nothing here touches files, so each turn of their lives is one plain step.</summary>
internal sealed record UpdateHistory(IReadOnlyList<KnownUpdate> Updates)
{
    /// <summary>The player may have left at once, for other reasons. Twice is the update's fault.</summary>
    private const int MostDeaths = 2;

    /// <summary>Stands for the files that came with the program, where one asks who uses what.</summary>
    public const string Program = "program";

    public static UpdateHistory Empty { get; } = new([]);

    [JsonIgnore]
    public IEnumerable<KnownUpdate> New =>
        Updates.Where(static update => update.State == UpdateState.New).OrderByDescending(static update => update.Version);

    /// <summary>The last good state; null for what came with the program.</summary>
    [JsonIgnore]
    public KnownUpdate? Proven => Updates.FirstOrDefault(static update => update.State == UpdateState.Proven);

    /// <summary>Empty for a text that is none.</summary>
    public static UpdateHistory Parse(string text)
    {
        try
        {
            return JsonSerializer.Deserialize<UpdateHistory>(text) is { Updates: { } updates } history
                && updates.All(static update => update is { Name: not null }) ? history : Empty;
        }
        catch (JsonException)
        {
            return Empty;
        }
    }

    public override string ToString() => JsonSerializer.Serialize(this);

    public KnownUpdate? Find(string name) => Updates.FirstOrDefault(update => update.Name == name);

    /// <summary>What was made for another program is of no use to this one, good or bad.</summary>
    public UpdateHistory For(Version program) =>
        new([.. Updates.Where(update => update.Version is { } version && program.Compare(version) == CheckResult.NeedHotUpdate)]);

    /// <summary>Updates whose files have gone can come again. For rejected ones none are kept.</summary>
    public UpdateHistory Without(Func<string, bool> isGone) =>
        new([.. Updates.Where(update => update.State == UpdateState.Rejected || !isGone(update.Name))]);

    /// <summary>
    /// At a start: which update to use, and what is remembered from now on. When a new one didn't come through its last trial, the player first
    /// has a run with the last good state, in all windows.
    /// </summary>
    /// <param name="isInUse">Whether a running game uses an update, and may still tell.</param>
    /// <param name="isWhole">Whether an update's files are as they came.</param>
    public (UpdateHistory History, KnownUpdate? Chosen) Begin(Func<string, bool> isInUse, Func<string, bool> isWhole)
    {
        var failed = Updates.Where(update => update.IsOnTrial && !isInUse(update.Name)).ToList();
        var history = failed.Aggregate(this, (known, update) => known.CountEnd(update, isWhole));
        var isResting = failed.Exists(static update => update.State == UpdateState.New) || isInUse(history.Proven?.Name ?? Program);
        // Who sees a window stand still opens another one.
        var chosen = history.New.FirstOrDefault(update => !update.IsFrozen && !(isResting && update.Deaths > 0)) ?? history.Proven;
        return chosen is null ? (history, null) : (history.SetTrial(chosen.Name, true), chosen);
    }

    /// <summary>Its files are there. Those before it stay until one is proven: they may still be the better ones.</summary>
    public UpdateHistory Take(string name) => Find(name) is not null ? this : new([new(name, UpdateState.New), .. Updates]);

    public UpdateHistory SetTrial(string name, bool isOnTrial) =>
        Find(name) is { State: not UpdateState.Rejected } update ? With(update with { IsOnTrial = isOnTrial, IsFrozen = false }) : this;

    public UpdateHistory SetFrozen(string name, bool isFrozen) => Find(name) is { IsOnTrial: true } update ? With(update with { IsFrozen = isFrozen }) : this;

    /// <summary>Those that came after it wait for their own trial.</summary>
    public UpdateHistory Prove(string name) => Find(name) is { State: UpdateState.New }
        ? new([.. Updates.TakeWhile(update => update.Name != name), new(name, UpdateState.Proven),
            .. Updates.SkipWhile(update => update.Name != name).Where(static update => update.State == UpdateState.Rejected)])
        : SetTrial(name, false);

    /// <summary>Nobody can use it. One whose files were damaged here is forgotten, so that it comes again; any other stays away for good.</summary>
    public UpdateHistory GiveUp(string name, Func<string, bool> isWhole) =>
        Find(name) is not { } update ? this
        : isWhole(name) ? With(new(update.Name, UpdateState.Rejected))
        : new([.. Updates.Where(known => known != update)]);

    /// <summary>Back to what came with the program. What was bad stays so.</summary>
    public UpdateHistory Forget() => new([.. Updates.Where(static update => update.State == UpdateState.Rejected)]);

    /// <summary>
    /// A game has ended before its screen was there. That may be the player's doing, unless the game stood still; and what is proven has worked here.
    /// </summary>
    private UpdateHistory CountEnd(KnownUpdate update, Func<string, bool> isWhole)
    {
        var isNew = update.State == UpdateState.New;
        return isNew && (update.IsFrozen || update.Deaths + 1 == MostDeaths) || !isWhole(update.Name) ? GiveUp(update.Name, isWhole)
            : With(new(update.Name, update.State, Deaths: isNew ? update.Deaths + 1 : 0));
    }

    private UpdateHistory With(KnownUpdate changed) => new([.. Updates.Select(update => update.Name == changed.Name ? changed : update)]);
}
