using System.Text.Json;
using System.Text.Json.Serialization;
using Client.Core;
using Client.Data;

namespace Client.Net;

/// <param name="Name">The version and the digest of its list: what was corrected under the same number is another update.</param>
/// <param name="Server">The web address of the server whose players use it.</param>
/// <param name="Homecomings">Good ends of games that went by it.</param>
internal sealed record KnownUpdate(string Name, string Server, Misses Misses = default, int Homecomings = 0)
{
    [JsonIgnore]
    public Version? Version => Net.Version.TryParse(Name.Split('-')[0]);

    public static string NameOf(Version version, string? digest) => $"{version}-{digest}";
}

/// <summary>
/// All updates that this machine remembers, the newest first. None is trusted for good or condemned for good: one with which a game has ended badly
/// rests for some starts. Nothing here touches files.
/// </summary>
/// <param name="Server">The one that the player was on last.</param>
internal sealed record UpdateHistory(string Server, IReadOnlyList<KnownUpdate> Updates)
{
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

    /// <summary>The newest that doesn't rest; of older ones only those that have served the player well. Null for what came with the program.</summary>
    public KnownUpdate? Choose(Func<KnownUpdate, bool> canUse) => Candidates(Server).FirstOrDefault(update => !update.Misses.IsResting && canUse(update));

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

    /// <summary>A game that went by it has ended well.</summary>
    public UpdateHistory ComeHome(string name) =>
        Change(name, static update => update with { Misses = default, Homecomings = update.Homecomings + 1 });

    public UpdateHistory Miss(string name) => Change(name, static update => update with { Misses = update.Misses.Add() });

    /// <summary>The program has started, once more without those that rest.</summary>
    public UpdateHistory Wait() => this with { Updates = [.. Updates.Select(static update => update with { Misses = update.Misses.Wait() })] };

    /// <summary>Forgets those to which nobody will go back.</summary>
    public UpdateHistory Tidy() => this with
    {
        Updates =
        [
            .. Updates.Select(static update => update.Server).Prepend(Server).Distinct().SelectMany(server =>
            {
                var useful = Candidates(server).ToList();
                var good = useful.FindIndex(static update => update.Homecomings >= Enough);
                return good < 0 ? useful : useful.Take(good + 1);
            }).Take(MostKept),
        ],
    };

    private IEnumerable<KnownUpdate> Candidates(string server) =>
        Updates.Where(update => update.Server == server).Where(static (update, place) => place == 0 || update.Homecomings > 0);

    private UpdateHistory Change(string name, Func<KnownUpdate, KnownUpdate> change) =>
        this with { Updates = [.. Updates.Select(update => update.Name == name ? change(update) : update)] };
}
