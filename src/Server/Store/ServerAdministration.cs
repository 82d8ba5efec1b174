using Microsoft.Data.Sqlite;

namespace Server;

/// <param name="Address">The address of the player's last login.</param>
public sealed record KnownPlayer(long Uuid, string Name, long Maps, long MapBackups, string Address);

/// <summary>What the operator can do with a server's data, even while it runs.</summary>
public static class ServerAdministration
{
    /// <summary>Whether a server has ever run with this folder.</summary>
    public static bool HasData(string folder) => File.Exists(Database.GetFilePath(folder));

    public static IReadOnlyList<KnownPlayer> ListPlayers(string folder) => UseDatabase(folder, static database => database.Query("""
        SELECT uuid, profile, (SELECT count(*) FROM maps WHERE creator = uuid), (SELECT count(*) FROM cloud WHERE owner = uuid), address
        FROM players ORDER BY uuid
        """, static row => new KnownPlayer(
            row.GetInt64(0), GatewayJson.Read<Profile>(row.GetString(1))!.Name, row.GetInt64(2), row.GetInt64(3), row.GetString(4))));

    /// <summary>Removes the player with all their maps, backups and race results. False if there is no such player.</summary>
    public static bool RemovePlayer(string folder, long uuid) => UseDatabase(folder, database => database.InTransaction(() =>
    {
        foreach (var leftover in new[]
        {
            "votes WHERE player = ?1 OR map IN (SELECT id FROM maps WHERE creator = ?1)",
            "races WHERE player = ?1 OR map IN (SELECT id FROM maps WHERE creator = ?1)",
            "maps WHERE creator = ?1", "map_ids WHERE owner = ?1", "cloud WHERE owner = ?1",
        })
        {
            database.Run("DELETE FROM " + leftover, uuid);
        }
        return database.Run("DELETE FROM players WHERE uuid = ?1", uuid) == 1;
    }));

    /// <summary>Opens the database for some work. A full disk or a damaged file may only be noticed when something is read or written.</summary>
    private static T UseDatabase<T>(string folder, Func<Database, T> work)
    {
        using var database = new Database(folder);
        try
        {
            return work(database);
        }
        catch (SqliteException e)
        {
            throw ServerDataException.Create(Database.GetFilePath(folder), e);
        }
    }
}
