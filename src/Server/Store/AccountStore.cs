using System.Collections.Concurrent;
using System.Net;
using Microsoft.Data.Sqlite;
using Wire.Battle;

namespace Server;

/// <summary>An account as it is at one moment.</summary>
internal sealed record Player(long Uuid, Profile Profile, long Coins, long Experience, int SeasonScore)
{
    private const int ExperiencePerLevel = 100;

    public int Level => (int)Math.Min(99, 1 + Experience / ExperiencePerLevel);

    /// <summary>Players who haven't chosen a color get one by their id, so that friends who create their accounts one after the other differ.</summary>
    public int Color => Profile.Color > 0 ? Profile.Color : 1 + (int)(Uuid % Bots.ColorCount);

    /// <summary>The data for the player's own client.</summary>
    public object ToOwnerData() => new
    {
        Uuid, Profile.Name, Profile.BattleName, Profile.Head, Profile.Sex, Color, Profile.Skins, Profile.Skins3d, Lv = Level, Coins,
        Experience, Score = SeasonScore,
    };

    /// <summary>The profile that the player's own client would send in a match. Other clients work out the visible limbs themselves.</summary>
    public PlayerProfile ToRoomProfile(int seat) =>
        new(Uuid, (byte)seat, Profile.Head, Profile.Name, Profile.BattleName is "" ? Profile.Name : Profile.BattleName,
        (byte)Profile.Sex, Level, Achievement: "", VisibleLimbs: 0, [.. Profile.Skins.Select(static skin => new WornSkin(skin.Type, skin.Id))],
        SeasonScore, (byte)Color, AreSkins3dTemporary: false, [.. Profile.Skins3d]);

    /// <summary>The data that any player can look up.</summary>
    public object ToPublicData() => new { Uuid, Profile.Name, Profile.Head, Lv = Level, Profile.Skins, Profile.Skins3d };
}

/// <summary>The accounts. Each is known by a public key.</summary>
internal sealed class AccountStore(Database database, TextFilter textFilter)
{
    private const int MaxScore = 50_000;

    /// <summary>Far more players than can play at once. The limit keeps memory small if a client looks up all accounts, or creates many.</summary>
    private const int MaxCachedPlayers = 1000;
    private const string SelectPlayers = "SELECT uuid, profile, coins, experience, score FROM players ";

    private readonly ConcurrentDictionary<long, Player> _cache = [];

    /// <summary>The id of the database that the accounts belong to.</summary>
    public long DatabaseId => database.Id;

    /// <summary>The id of the account with this key; 0 if there is none.</summary>
    public long FindAccount(byte[] key) => database.QueryNumber("SELECT uuid FROM players WHERE key = ?1", key);

    /// <summary>Returns the account, which is created when its key is used for the first time.</summary>
    public Player Login(byte[] key, IPAddress address, Func<Profile> createProfile)
    {
        if (FindAccount(key) == 0)
        {
            database.Run("INSERT INTO players(key, profile, address) VALUES(?1, ?2, ?3)", key, GatewayJson.Write(createProfile()), address.ToString());
        }
        else
        {
            SaveAddress(key, address);
        }
        return database.Query(SelectPlayers + "WHERE key = ?1", Read, key)[0];
    }

    public bool Exists(long uuid) => database.QueryNumber("SELECT count(*) FROM players WHERE uuid = ?1", uuid) == 1;

    public Player? Find(long uuid) => database.Query(SelectPlayers + "WHERE uuid = ?1", Read, uuid) is [var player] ? player : null;

    /// <summary>The player as last read. Once cached, this doesn't wait for the database, which may be locked for seconds on a slow disk.</summary>
    public Player? GetCached(long uuid) => _cache.GetValueOrDefault(uuid) ?? Find(uuid);

    public void Save(long uuid, Profile profile) => database.Run("UPDATE players SET profile = ?2 WHERE uuid = ?1", uuid, GatewayJson.Write(profile));

    public Player Reward(long uuid, int coins, int experience, int seasonScoreChange)
    {
        database.Run("UPDATE players SET coins = coins + ?2, experience = experience + ?3, score = max(0, min(?5, score + ?4)) WHERE uuid = ?1",
            uuid, coins, experience, seasonScoreChange, MaxScore);
        return Find(uuid)!;
    }

    /// <summary>Counts a kill for the seasonal event.</summary>
    public void CountEventKill(long uuid) => database.Run("UPDATE players SET event = event + 1 WHERE uuid = ?1", uuid);

    /// <summary>Most logins have nothing to write. If the disk is full, players can still log in.</summary>
    private void SaveAddress(byte[] key, IPAddress address)
    {
        try
        {
            database.Run("UPDATE players SET address = ?2 WHERE key = ?1 AND address <> ?2", key, address.ToString());
        }
        catch (SqliteException e)
        {
            WireLog.InfoThrottled($"Can't save a player's address: {e.Message}");
        }
    }

    private Player Read(SqliteDataReader row)
    {
        var profile = GatewayJson.Read<Profile>(row.GetString(1))!;
        // Words may have been added to the list since the name was chosen, and earlier servers accepted names without visible characters.
        profile = profile with { Name = textFilter.CleanName(profile.Name), BattleName = textFilter.MaskWords(profile.BattleName) };
        if (_cache.Count >= MaxCachedPlayers)
        {
            _cache.Clear();
        }
        return _cache[row.GetInt64(0)] = new(row.GetInt64(0), profile, row.GetInt64(2), row.GetInt64(3), row.GetInt32(4));
    }
}
