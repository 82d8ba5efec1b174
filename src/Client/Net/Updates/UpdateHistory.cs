using System.Text.Json;
using System.Text.Json.Serialization;
using Client.Core;
using Client.Data;

namespace Client.Net;

/// <summary>How the last start with an update went, as far as the disk has heard. It counts when the program starts again.</summary>
[JsonConverter(typeof(JsonStringEnumConverter<LastStart>))]
internal enum LastStart
{
    /// <summary>Or there was nothing to count: it ended for other reasons.</summary>
    Counted,

    /// <summary>The player wasn't home yet, and the update may be why.</summary>
    Underway,
    CameHome,

    /// <summary>The game stood still.</summary>
    Froze,
}

/// <param name="Name">The version and the digest of its list: what was corrected under the same number is another update.</param>
/// <param name="Server">The web address of the server whose players use it.</param>
/// <param name="Homecomings">Starts in which the player came home with it.</param>
internal sealed record KnownUpdate(string Name, string Server, LastStart Last = default, Misses Misses = default, int Homecomings = 0)
{
    [JsonIgnore]
    public Version? Version => Net.Version.TryParse(Name.Split('-')[0]);

    public static string NameOf(Version version, string? digest) => $"{version}-{digest}";
}

/// <summary>
/// All updates that this machine remembers, the newest first. None is trusted for good or condemned for good: one with which the player doesn't come
/// home rests for some starts. Nothing here touches files.
/// </summary>
/// <param name="Server">The one that the player was on last.</param>
internal sealed record UpdateHistory(string Server, IReadOnlyList<KnownUpdate> Updates)
{
    /// <summary>Stands for the files that came with the program, where one asks who uses what.</summary>
    public const string Program = "program";

    /// <summary>Homecomings after which those before it can go.</summary>
    private const int Enough = 3;

    /// <summary>Of all servers together.</summary>
    private const int MostKept = 8;

    public static UpdateHistory Empty { get; } = new("", []);

    /// <summary>What the server's players use now; null when that is what came with the program.</summary>
    [JsonIgnore]
    public KnownUpdate? Newest => Updates.FirstOrDefault(update => update.Server == Server);

    /// <summary>Empty for a text that is none.</summary>
    public static UpdateHistory Parse(string text)
    {
        try
        {
            return JsonSerializer.Deserialize<UpdateHistory>(text) is { Server: not null, Updates: { } updates } history
                && updates.All(static update => update is { Name: not null, Server: not null }) ? history : Empty;
        }
        catch (JsonException)
        {
            return Empty;
        }
    }

    public override string ToString() => JsonSerializer.Serialize(this);

    public KnownUpdate? Find(string? name) => Updates.FirstOrDefault(update => update.Name == name);

    /// <summary>What was made for another program is of no use to this one.</summary>
    public UpdateHistory For(Version program) =>
        this with { Updates = [.. Updates.Where(update => update.Version is { } version && program.Compare(version) == CheckResult.NeedHotUpdate)] };

    /// <summary>At a start: which update to use, and what is remembered from now on.</summary>
    /// <param name="own">What the program has used until now, when it starts anew within its process.</param>
    /// <param name="isInUse">Whether a running game uses an update, and may still tell.</param>
    /// <param name="isWhole">Whether an update's files are as they came.</param>
    public (UpdateHistory History, KnownUpdate? Chosen) Begin(string? own, Func<string, bool> isInUse, Func<string, bool> isWhole)
    {
        // Where other windows run, or ran a moment ago, nobody tries again what has failed.
        var isFresh = own is null && !isInUse(Program) && !Updates.Any(update => isInUse(update.Name));
        var counted = this with { Updates = [.. Updates.Select(update => Count(update, own, isInUse))] };
        var chosen = counted.Choose(update => isFresh || update.Name == own, isWhole);
        return (counted with
        {
            Updates = [.. counted.Kept().Select(update => isFresh && update != chosen ? update with { Misses = update.Misses.Wait() } : update)],
        }, chosen);
    }

    /// <summary>The newest, or else the last with which the player came home. Null for what came with the program.</summary>
    /// <param name="canRisk">Whether one that has failed may be tried again now.</param>
    public KnownUpdate? Choose(Func<KnownUpdate, bool> canRisk, Func<string, bool> isWhole) => Candidates(Server)
        .FirstOrDefault(update => !update.Misses.IsResting && (update.Misses == default || canRisk(update)) && isWhole(update.Name));

    /// <summary>The player is on this server, whose players use this update, or what came with the program.</summary>
    public UpdateHistory Follow(string server, string? name)
    {
        var known = Find(name);
        return name is null ? new(server, [.. Updates.Where(update => update.Server != server)])
            // Its files are yet to come, and until then nothing changes.
            : known is null ? this
            : known == (this with { Server = server }).Newest ? this with { Server = server }
            : new(server, [known with { Server = server }, .. Updates.Where(update => update != known)]);
    }

    /// <summary>Its files are there.</summary>
    public UpdateHistory Take(string server, string name) =>
        (Find(name) is null ? this with { Updates = [new(name, server), .. Updates] } : this).Follow(server, name);

    public UpdateHistory Note(string name, LastStart last) => Change(name, update => update with { Last = last });

    /// <summary>Nobody can get home with it.</summary>
    public UpdateHistory GiveUp(string name) => Change(name, static update => update with { Last = default, Misses = update.Misses.Add() });

    private static KnownUpdate Count(KnownUpdate update, string? own, Func<string, bool> isInUse) => update.Last switch
    {
        LastStart.CameHome => update with { Last = default, Misses = default, Homecomings = update.Homecomings + 1 },
        // Who sees a window stand still opens another one.
        LastStart.Froze => update with { Last = default, Misses = update.Misses.Add(hasFrozen: true) },
        LastStart.Underway when update.Name == own => update with { Last = default },
        LastStart.Underway when !isInUse(update.Name) => update with { Last = default, Misses = update.Misses.Add() },
        _ => update,
    };

    private IEnumerable<KnownUpdate> Candidates(string server) =>
        Updates.Where(update => update.Server == server).Where(static (update, place) => place == 0 || update.Homecomings > 0);

    private IEnumerable<KnownUpdate> Kept() => Updates.Select(static update => update.Server).Prepend(Server).Distinct()
        .SelectMany(server =>
        {
            var useful = Candidates(server).ToList();
            var good = useful.FindIndex(static update => update.Homecomings >= Enough);
            return good < 0 ? useful : useful.Take(good + 1);
        })
        .Take(MostKept);

    private UpdateHistory Change(string name, Func<KnownUpdate, KnownUpdate> change) =>
        this with { Updates = [.. Updates.Select(update => update.Name == name ? change(update) : update)] };
}
