using System.Collections;
using System.Text.Json;
using Client.Data;

namespace Client.Net;

/// <summary>What a server has said of its newest version.</summary>
/// <param name="Update">What its players use; without a name it is what came with the program.</param>
internal sealed record NewestVersion(string Server, MAX_VERSION Record, string? Update)
{
    /// <summary>New files become part of the program, so nobody on the way may have changed them. Within this machine there is no way.</summary>
    public static bool IsSafe(string? address) => Uri.TryCreate(address, UriKind.Absolute, out var url)
        && (url.Scheme == Uri.UriSchemeHttps || url.Scheme == Uri.UriSchemeHttp && url.IsLoopback);
}

/// <summary>One question to the player's server, and what this machine does by itself about the answer.</summary>
internal sealed class VersionCheck
{
    public const float TimeToAnswer = 8;

    private const string NoSafeLine = "The server's certificate is missing or not trusted. You can still play offline.";

    /// <summary>Who was asked; empty while no server is known.</summary>
    public string Server { get; private set; } = "";

    public CheckResult Result { get; private set; } = CheckResult.Unknown;

    /// <summary>Null when the server has said nothing that makes sense.</summary>
    public NewestVersion? Answer { get; private set; }

    /// <summary>A task.</summary>
    public IEnumerator Run()
    {
        if (!ServerAddress.IsSought)
        {
            // Scripts may ask before anybody else has looked for a server.
            yield return ServerAddress.Find();
        }
        Server = ServerAddress.Web;
        if (Server.Length == 0 || ClientVersions.Base is not { } program)
        {
            yield break;
        }
        var began = Time.realtimeSinceStartup;
        // What is in use may come from another server, and then its number says nothing here.
        var request = WebRequest.Get($"{Server}/version/{program}/MAX_VERSION_{DevConfig._DownloadSources}.json", TimeToAnswer);
        // Whoever chooses another server meanwhile doesn't care what this one says.
        yield return new WaitUntil(() => request.isDone || Server != ServerAddress.Web);
        ServerAddress.Blame(request.hasNoSafeLine ? NoSafeLine : null);
        if (request.error.Length > 0)
        {
            WireLog.Note($"{Server} doesn't answer: {request.error}");
        }
        if (Read(request.text) is { } record && Version.TryParse(record.Version) is { } latest)
        {
            Result = program.Compare(latest);
            var name = Result == CheckResult.NeedHotUpdate ? KnownUpdate.NameOf(latest, record.FileVersionListMD5) : null;
            // Friends on a network without certificates can only use what they have.
            var canCome = name is not null && (UpdateChoice.Find(name) is not null || NewestVersion.IsSafe(Server) && NewestVersion.IsSafe(record.CDN));
            Answer = new(Server, record, canCome ? name : null);
            yield return Follow(Answer);
        }
        else if (request.code != 0)
        {
            // A server that is up but confused gets time to find itself.
            yield return new WaitForSecondsRealtime(Mathf.Clamp((int)(Time.realtimeSinceStartup - began), 0, TimeToAnswer));
        }
    }

    /// <summary>Whoever plays alone goes on with what they had among friends. What the server on this machine has given itself, it can take back.</summary>
    private IEnumerator Follow(NewestVersion newest)
    {
        if (Result != CheckResult.NeedHotUpdate && (Result != CheckResult.DoNot || ServerAddress.IsOwn && UpdateChoice.Server != newest.Server))
        {
            yield break;
        }
        var looking = Task.Run(() => (IsHere: UpdateChoice.Follow(newest.Server, newest.Update), IsOutdated: UpdateChoice.IsOutdated()));
        yield return new WaitUntil(() => looking.IsCompleted);
        Result = looking.Result.IsHere ? CheckResult.DoNot : CheckResult.NeedHotUpdate;
        DevConfig.WillRebotClient |= looking.Result is { IsHere: true, IsOutdated: true };
    }

    private static MAX_VERSION? Read(string text)
    {
        try
        {
            return JsonSerializer.Deserialize<MAX_VERSION>(text) is { } record && record.IsLegal() ? record : null;
        }
        catch (JsonException)
        {
            return null;
        }
    }
}
