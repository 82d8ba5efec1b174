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
/// <param name="IsOnTrial">A game has begun to use it, and hasn't told how that went.</param>
/// <param name="Deaths">Trials that ended without a word.</param>
internal sealed record KnownUpdate(string Name, UpdateState State, bool IsOnTrial = false, int Deaths = 0)
{
    [JsonIgnore]
    public Version? Version => Net.Version.TryParse(Name.Split('-')[0]);

    public static string NameOf(Version version, string? digest) => $"{version}-{digest}";
}

/// <summary>All updates that this machine remembers. Nothing here touches files, so each turn of their lives is one plain step.</summary>
internal sealed record UpdateHistory(IReadOnlyList<KnownUpdate> Updates)
{
    /// <summary>The player may have ended the game by force once, for other reasons. Twice is the update's fault.</summary>
    private const int MostDeaths = 2;

    public static UpdateHistory Empty { get; } = new([]);

    [JsonIgnore]
    public KnownUpdate? Newest => Updates.FirstOrDefault(static update => update.State == UpdateState.New);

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
    /// At a start: which update to use, and what is remembered from now on. A new one that ended its last trial without a word rests for this
    /// run, so that the player has a game that works.
    /// </summary>
    /// <param name="isInUse">Whether another window uses an update, and may still tell.</param>
    public (UpdateHistory History, KnownUpdate? Chosen) Begin(Func<string, bool> isInUse)
    {
        if (Newest is not { } fresh)
        {
            return (this, Proven);
        }
        if (!fresh.IsOnTrial || isInUse(fresh.Name))
        {
            return (this, fresh);
        }
        var deaths = fresh.Deaths + 1;
        return (With(fresh with { IsOnTrial = false, Deaths = deaths, State = deaths < MostDeaths ? UpdateState.New : UpdateState.Rejected }), Proven);
    }

    /// <summary>Its files are there. Those before it stay until one is proven: they may still be the better ones.</summary>
    public UpdateHistory Take(string name) => Find(name) is not null ? this : new([new(name, UpdateState.New), .. Updates]);

    public UpdateHistory SetTrial(string name, bool isOnTrial) =>
        Find(name) is { State: UpdateState.New } update ? With(update with { IsOnTrial = isOnTrial }) : this;

    public UpdateHistory Prove(string name) => Find(name) is { State: UpdateState.New }
        ? new([new(name, UpdateState.Proven), .. Forget().Updates])
        : this;

    public UpdateHistory Reject(string name) => Find(name) is { } update ? With(update with { State = UpdateState.Rejected, IsOnTrial = false }) : this;

    /// <summary>Back to what came with the program. What was bad stays so.</summary>
    public UpdateHistory Forget() => new([.. Updates.Where(static update => update.State == UpdateState.Rejected)]);

    private UpdateHistory With(KnownUpdate changed) => new([.. Updates.Select(update => update.Name == changed.Name ? changed : update)]);
}
