using Logging;

namespace Server;

/// <summary>Tells the operator who comes and goes, what they play, and who is refused what. Nobody can fill the log.</summary>
/// <param name="quota">Limits the entries that aren't refusals.</param>
internal sealed class ActivityLog(Action<string> write, Quota quota, TimeProvider clock, Func<long, string?> getName)
{
    private static readonly TimeSpan s_countingPeriod = TimeSpan.FromHours(1);

    /// <summary>Those without an account are counted apart: the connections of thousands of addresses would hide what players are refused.</summary>
    private (ErrorLogThrottle Players, ErrorLogThrottle Strangers) _refusals = (new(), new());
    private long _countingSince = clock.GetTimestamp();

    /// <summary>No name can look like several players, or like another part of an entry.</summary>
    public static string Quote(string? name) => $"\"{name?.Replace('"', '\'')}\"";

    /// <param name="players">Whom the entry is about, if not the requester.</param>
    public void Add(Requester requester, string what, IReadOnlyList<long>? players = null)
    {
        if (quota.TryTake(requester))
        {
            write($"{what}: {(players is null ? Describe(requester) : string.Join(", ", players.Select(Describe)))}");
        }
    }

    /// <summary>Each refusal is logged once an hour, and then with its count: spam in the chat would fill the log otherwise.</summary>
    public void AddRefusal(Requester requester, string what)
    {
        if (clock.GetElapsedTime(_countingSince) > s_countingPeriod)
        {
            (_refusals, _countingSince) = ((new(), new()), clock.GetTimestamp());
        }
        var refusals = requester.Uuid == 0 ? _refusals.Strangers : _refusals.Players;
        if (refusals.CountAndDescribe($"refused {what}: {Describe(requester)}") is { } entry)
        {
            write(entry);
        }
    }

    private string Describe(Requester requester) => requester.Uuid == 0 ? requester.Address.ToString() : Describe(requester.Uuid);

    private string Describe(long uuid) => $"{uuid} {Quote(getName(uuid))}";
}
