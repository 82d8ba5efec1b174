using System.Text.Json;
using System.Text.Json.Serialization;
using Client.Core;
using Client.Data;

namespace Client.Net;

/// <summary>An update known on this machine. Its JSON names are those of the first version that saved it.</summary>
/// <param name="Name">The version and the digest of the list of files: a corrected update with the same version is another one.</param>
/// <param name="Server">The web address of the server whose players use it.</param>
/// <param name="SuccessfulRuns">How often the program has run with it without a crash.</param>
internal sealed record KnownUpdate(string Name, string Server, [property: JsonPropertyName("Misses")] CrashBackoff Crashes = default,
    [property: JsonPropertyName("Homecomings")] int SuccessfulRuns = 0)
{
    [JsonIgnore]
    public Version? Version => Net.Version.TryParse(Name.Split('-')[0]);

    public static string CreateName(Version version, string? digest) => $"{version}-{digest}";
}

/// <summary>
/// All updates known on this machine, each server's current one before its earlier ones. None is trusted or rejected for good: one with which the
/// program has crashed is skipped for some starts. Nothing here touches files.
/// </summary>
/// <param name="Server">The server whose updates the game uses; empty if there is none.</param>
internal sealed record UpdateHistory(string Server, IReadOnlyList<KnownUpdate> Updates)
{
    /// <summary>Runs without a crash after which older updates can be deleted.</summary>
    private const int RunsToTrust = 3;

    /// <summary>The limit for all servers together.</summary>
    private const int MaxUpdates = 8;

    public static UpdateHistory Empty { get; } = new("", []);

    /// <summary>The update that the server's players use now; null for the files that came with the program.</summary>
    [JsonIgnore]
    public KnownUpdate? ServerUpdate => Updates.FirstOrDefault(update => update.Server == Server);

    /// <summary>Empty for invalid JSON.</summary>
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

    /// <summary>Without updates that were made for another version of the program, or are no newer than it.</summary>
    public UpdateHistory ForProgram(Version programVersion) => this with
    {
        Updates = [.. Updates.Where(update => update.Version is { } version && programVersion.Compare(version) == CheckResult.NeedHotUpdate)],
    };

    /// <summary>The server's update, or if that can't be used, an earlier one with which the program has run. Null if there is none, either.</summary>
    public KnownUpdate? FindUsable(Func<KnownUpdate, bool> canUse) =>
        GetCandidates(Server).FirstOrDefault(update => !update.Crashes.ShouldSkip && canUse(update));

    /// <summary>Switches to a server and the update that its players use; null for the files that came with the program.</summary>
    public UpdateHistory SwitchTo(string server, string? name)
    {
        var known = Find(name);
        return name is null ? new(server, [.. Updates.Where(update => update.Server != server)])
            // Nothing changes until its files are downloaded.
            : known is null ? this
            : known == (this with { Server = server }).ServerUpdate ? this with { Server = server }
            : new(server, [known with { Server = server }, .. Updates.Where(update => update != known)]);
    }

    /// <summary>Adds an update that was just installed, and switches to it.</summary>
    public UpdateHistory AddInstalled(string server, string name) =>
        (Find(name) is null ? this with { Updates = [new(name, server), .. Updates] } : this).SwitchTo(server, name);

    /// <summary>The program has run with the update without a crash.</summary>
    public UpdateHistory RecordSuccess(string name) =>
        Modify(name, static update => update with { Crashes = default, SuccessfulRuns = update.SuccessfulRuns + 1 });

    public UpdateHistory RecordFailure(string name) => Modify(name, static update => update with { Crashes = update.Crashes.AddCrash() });

    /// <summary>Called when the program starts: skipped updates have one start less to wait.</summary>
    public UpdateHistory OnProgramStarted() =>
        this with { Updates = [.. Updates.Select(static update => update with { Crashes = update.Crashes.SkipStart() })] };

    /// <summary>Removes updates that the game won't go back to.</summary>
    public UpdateHistory RemoveUnneeded() => this with
    {
        Updates =
        [
            .. Updates.Select(static update => update.Server).Prepend(Server).Distinct().SelectMany(server =>
            {
                var useful = GetCandidates(server).ToList();
                var trusted = useful.FindIndex(static update => update.SuccessfulRuns >= RunsToTrust);
                return trusted < 0 ? useful : useful.Take(trusted + 1);
            }).Take(MaxUpdates),
        ],
    };

    private IEnumerable<KnownUpdate> GetCandidates(string server) =>
        Updates.Where(update => update.Server == server).Where(static (update, index) => index == 0 || update.SuccessfulRuns > 0);

    private UpdateHistory Modify(string name, Func<KnownUpdate, KnownUpdate> change) =>
        this with { Updates = [.. Updates.Select(update => update.Name == name ? change(update) : update)] };
}
