using System.Net;

namespace Server;

/// <summary>
/// Accounts whose first match here was at least 20 hours ago. When something is full, they have priority over new accounts. A program can create many
/// accounts, but it can't shorten this wait, and only a limited number of accounts from one address become regular in a day.
/// </summary>
internal sealed class RegularPlayers(Database database, Quota newRegularPlayersQuota, TimeProvider clock)
{
    private const int SecondsToQualify = 20 * 3600;

    /// <summary>Accounts that had played by then are regular players.</summary>
    public static long GetCutoffTime(TimeProvider clock) => clock.GetUtcNow().ToUnixTimeSeconds() - SecondsToQualify;

    /// <summary>The column "played" has the time when an account's first match ended; 0 before that.</summary>
    public bool Has(long uuid) =>
        database.QueryNumber("SELECT count(*) FROM players WHERE uuid = ?1 AND played BETWEEN 1 AND ?2", uuid, GetCutoffTime(clock)) == 1;

    /// <summary>Records the first match of these players, as far as the daily limits for new regular players allow.</summary>
    public void RecordMatch(long[] players)
    {
        foreach (var uuid in players)
        {
            if (database.QueryText("SELECT address FROM players WHERE uuid = ?1 AND played = 0", uuid) is { } address
                && newRegularPlayersQuota.TryTake(new(IPAddress.Parse(address), uuid)))
            {
                database.Run("UPDATE players SET played = ?2 WHERE uuid = ?1", uuid, clock.GetUtcNow().ToUnixTimeSeconds());
            }
        }
    }
}
