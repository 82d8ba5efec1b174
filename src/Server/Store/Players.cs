using System.Net;
using System.Security.Cryptography;
using System.Text;
using Microsoft.Data.Sqlite;

namespace Server;

/// <summary>An account as it is at one moment.</summary>
internal sealed record Player(long Uuid, Profile Profile, long Coins, long Experience, int Score)
{
    private const int ExperienceForLevel = 100;

    public int Level => (int)Math.Min(99, 1 + Experience / ExperienceForLevel);

    /// <summary>Until players choose a colour, theirs differs from those who came just before and after: they may be friends.</summary>
    private int Color => Profile.Color > 0 ? Profile.Color : 1 + (int)(Uuid % Bots.Colors);

    /// <summary>What players see of themselves.</summary>
    public object ToOwner() => new
    {
        Uuid, Profile.Name, Profile.BattleName, Profile.Head, Profile.Sex, Color, Profile.Skins, Profile.Skins3d, Lv = Level, Coins, Experience, Score,
    };

    /// <summary>For everybody else.</summary>
    public object ToOthers() => new { Uuid, Profile.Name, Profile.Head, Lv = Level, Profile.Skins, Profile.Skins3d };
}

/// <summary>The accounts. Who knows the secret owns one.</summary>
internal sealed class Players(Database database)
{
    private const int HighestScore = 50_000;
    private const string Columns = "SELECT uuid, profile, coins, experience, score FROM players ";

    /// <summary>Of the collection that they belong to.</summary>
    public long StoreId => database.Id;

    /// <summary>Whose secret it is; 0 for nobody's.</summary>
    /// <param name="before">The account's old secret, if the player has a new one: from now on only that counts.</param>
    public long Find(string secret, string? before) => database.Together(() =>
    {
        if (before is not null && Owner(secret) == 0)
        {
            database.Run("UPDATE players SET secret = ?2 WHERE secret = ?1", Hash(before), Hash(secret));
        }
        return Owner(secret);
    });

    /// <summary>The first use of a secret makes the account.</summary>
    public Player Login(string secret, IPAddress address, Func<Profile> fresh) => database.Together(() =>
    {
        if (Owner(secret) == 0)
        {
            database.Run("INSERT INTO players(secret, profile) VALUES(?1, ?2)", Hash(secret), GatewayJson.Write(fresh()));
        }
        // Only a new one: most logins have nothing to write.
        database.Run("UPDATE players SET address = ?2 WHERE secret = ?1 AND address <> ?2", Hash(secret), address.ToString());
        return database.Rows(Columns + "WHERE secret = ?1", Read, Hash(secret))[0];
    });

    public bool Has(long uuid) => database.Number("SELECT count(*) FROM players WHERE uuid = ?1", uuid) == 1;

    public Player? Find(long uuid) => database.Rows(Columns + "WHERE uuid = ?1", Read, uuid) is [var player] ? player : null;

    public void Save(long uuid, Profile profile) => database.Run("UPDATE players SET profile = ?2 WHERE uuid = ?1", uuid, GatewayJson.Write(profile));

    public Player Reward(long uuid, int coins, int experience, int score) => database.Together(() =>
    {
        database.Run("UPDATE players SET coins = coins + ?2, experience = experience + ?3, score = max(0, min(?5, score + ?4)) WHERE uuid = ?1",
            uuid, coins, experience, score, HighestScore);
        return Find(uuid)!;
    });

    public void CountEvent(long uuid) => database.Run("UPDATE players SET event = event + 1 WHERE uuid = ?1", uuid);

    /// <summary>A secret is as random as a key, so a plain hash keeps it.</summary>
    private static byte[] Hash(string secret) => SHA256.HashData(Encoding.ASCII.GetBytes(secret));

    private long Owner(string secret) => database.Number("SELECT uuid FROM players WHERE secret = ?1", Hash(secret));

    private static Player Read(SqliteDataReader row) =>
        new(row.GetInt64(0), GatewayJson.Read<Profile>(row.GetString(1))!, row.GetInt64(2), row.GetInt64(3), row.GetInt32(4));
}
