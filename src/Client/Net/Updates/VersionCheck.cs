using System.Collections;
using System.Text.Json;
using Client.Data;

namespace Client.Net;

/// <summary>A server's response about its newest version.</summary>
/// <param name="Update">The name of the update for this server; null for the program's own files, or if it is neither installed nor safe to download.</param>
internal sealed record NewestVersion(string Server, MAX_VERSION Record, string? Update)
{
    /// <summary>New files become part of the program, so they have to come over HTTPS, or from this machine.</summary>
    public static bool IsSafe(string? address) => Uri.TryCreate(address, UriKind.Absolute, out var url)
        && (url.Scheme == Uri.UriSchemeHttps || url.Scheme == Uri.UriSchemeHttp && url.IsLoopback);
}

/// <summary>Requests the newest version from the player's server, and switches to it if its files are installed already.</summary>
internal sealed class VersionCheck
{
    public const float ResponseTimeout = 8;

    private const string UntrustedCertificateProblem = "The server's certificate is missing or not trusted. You can still play offline.";

    /// <summary>The server that received the request; empty if none is known.</summary>
    public string Server { get; private set; } = "";

    public CheckResult Result { get; private set; } = CheckResult.Unknown;

    /// <summary>Null without a valid response of the server.</summary>
    public NewestVersion? Newest { get; private set; }

    /// <summary>A coroutine.</summary>
    public IEnumerator Run()
    {
        if (!ServerAddress.HasSearched)
        {
            // Scripts may check before the first search for a server.
            yield return ServerAddress.FindServer();
        }
        Server = ServerAddress.Web;
        if (Server.Length == 0 || ClientVersions.Base is not { } programVersion)
        {
            yield break;
        }
        var startedAt = Time.realtimeSinceStartup;
        // Sends the program's own version: the update in use may come from another server, with other numbers.
        var request = WebRequest.Get($"{Server}/version/{programVersion}/MAX_VERSION_{DevConfig._DownloadSources}.json", ResponseTimeout);
        // If the player switches to another server, this response no longer matters.
        yield return new WaitUntil(() => request.isDone || Server != ServerAddress.Web);
        ServerAddress.SetProblem(request.hasUntrustedCertificate ? UntrustedCertificateProblem : null);
        if (request.error.Length > 0)
        {
            WireLog.InfoThrottled($"No response from {Server}: {request.error}");
        }
        if (Parse(request.text) is { } record && Version.TryParse(record.Version) is { } latest)
        {
            Result = programVersion.Compare(latest);
            var name = Result == CheckResult.NeedHotUpdate ? KnownUpdate.CreateName(latest, record.FileVersionListMD5) : null;
            // No update is downloaded from a friend's server without a certificate: it must be installed already.
            var canUse = name is not null && (UpdateSelection.Find(name) is not null || NewestVersion.IsSafe(Server) && NewestVersion.IsSafe(record.CDN));
            Newest = new(Server, record, canUse ? name : null);
            yield return SwitchToUpdate(Newest);
        }
        else if (request.code != 0)
        {
            // After an invalid response, the server gets as long to recover as it took to respond.
            yield return new WaitForSecondsRealtime(Mathf.Clamp((int)(Time.realtimeSinceStartup - startedAt), 0, ResponseTimeout));
        }
    }

    /// <summary>
    /// Switches to the server's update, or to the program's own files if there is none to use. If this machine's own server has no update, one from a
    /// friend's server stays in use.
    /// </summary>
    private IEnumerator SwitchToUpdate(NewestVersion newest)
    {
        // DoNot means that the game is up to date.
        if (Result != CheckResult.NeedHotUpdate && (Result != CheckResult.DoNot || ServerAddress.UsesLocalServer && UpdateSelection.Server != newest.Server))
        {
            yield break;
        }
        var switching = Task.Run(() => (IsInstalled: UpdateSelection.SwitchTo(newest.Server, newest.Update), NeedsRestart: UpdateSelection.NeedsRestart()));
        yield return new WaitUntil(() => switching.IsCompleted);
        Result = switching.Result.IsInstalled ? CheckResult.DoNot : CheckResult.NeedHotUpdate;
        DevConfig.WillRebotClient |= switching.Result is { IsInstalled: true, NeedsRestart: true };
    }

    private static MAX_VERSION? Parse(string text)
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
