using System.Globalization;
using System.Security.Cryptography;
using System.Text;
using System.Text.Json;
using Microsoft.Data.Sqlite;

namespace Server;

/// <summary>A map in a list.</summary>
/// <param name="Ugc">The player has published it for the gallery. The gallery also shows all other published maps.</param>
/// <param name="State">The id of the map's current revision.</param>
internal sealed record MapRow(string Id, string Name, string Brief, long Creator, long Like, long Hate,
    bool Ugc, bool Race, long Time, string? State = null, string? Url = null, string? SaveName = null);

/// <summary>The players' maps. A map's id is its permanent number; each of its revisions has an id of its own (<see cref="MapIds"/>).</summary>
internal sealed class Maps(Database database, ServerQuotas quotas, TimeProvider clock) : IMapPool
{
    public const int PageSize = 20;

    /// <summary>Every map document has this key near its beginning.</summary>
    private const string Tag = "TAG_FOR_MAP_JSON";
    private const string ModeKey = "MapInfoMode";
    private const int RaceMode = 1;

    /// <summary>The largest map that the editor can save is a little shorter, and a longer one would exceed the limit for a message.</summary>
    private const int MaxDocumentBytes = 512_000;
    private const int MaxArchivedRevisions = 500;

    /// <summary>How many characters of a document identify it in the log.</summary>
    private const int LoggedCharacters = 100;

    /// <summary>An address with fewer maps, or backups, only loses one when it is the oldest that nobody needs.</summary>
    private const int ProtectedItemsPerAddress = 100;
    private const int MaxListedMaps = 500;
    private const int ReservationSeconds = 600;
    private const int ArchiveSeconds = 86_400;
    private const string SelectMaps = "SELECT id, name, brief, creator, likes, hates, ugc, is_race, time, state FROM maps ";

    /// <summary>Published maps, and reserved ids. Maps that a regular player likes are removed last.</summary>
    private static readonly StoredItemKind s_maps = new("maps",
        "SELECT id, creator AS owner, is_liked AS stays, time FROM maps WHERE creator > 0 UNION ALL SELECT id, owner, 0, until FROM map_ids");

    /// <summary>Backups of players who have played here are removed last.</summary>
    private static readonly StoredItemKind s_backups = new("copies of maps",
        "SELECT cloud.rowid AS id, owner, played > 0 AS stays, time FROM cloud LEFT JOIN players ON uuid = owner");

    private readonly Lock _refreshLock = new();

    /// <summary>By id. Cached, since all matches wait while a room looks up a map, and on a slow disk the database may be locked for seconds.</summary>
    private volatile Dictionary<long, CachedMap> _cache = ReadAll(database);

    /// <summary>A kind of data that players keep here.</summary>
    /// <param name="Name">For the log.</param>
    /// <param name="Rows">Selects all items. Those with <c>stays</c> are removed last.</param>
    private sealed record StoredItemKind(string Name, string Rows);

    private readonly record struct CachedMap(long RevisionId, bool IsOfficial, bool IsRace);

    public long Now => clock.GetUtcNow().ToUnixTimeSeconds();

    /// <summary>Whether it is a map document with some content. The map may still be unplayable.</summary>
    public static bool IsDocument(string text)
    {
        if (text.Length == 0 || Encoding.UTF8.GetByteCount(text) > MaxDocumentBytes || text.IndexOf(Tag, StringComparison.Ordinal) < 1)
        {
            return false;
        }
        try
        {
            using var document = JsonDocument.Parse(text);
            return document.RootElement.ValueKind == JsonValueKind.Object && HasContent(document.RootElement);
        }
        catch (JsonException)
        {
            return false;
        }
    }

    /// <summary>Adds or updates the game's own maps, which keep their votes. Those that the game doesn't have any more are removed.</summary>
    public void AddOfficial(IEnumerable<string> documents) => Change(() =>
    {
        var known = database.Query("SELECT id FROM maps WHERE creator = 0", static row => row.GetInt64(0)).ToHashSet();
        foreach (var document in documents)
        {
            (long Id, string Name, string Brief)? found = null;
            WireLog.SafeInvoke($"The official map {document[..Math.Min(document.Length, LoggedCharacters)].ReplaceLineEndings(" ")}", () =>
            {
                using var map = JsonDocument.Parse(document);
                var root = map.RootElement;
                found = (root.GetProperty("uuid").GetInt64(), TextOf("name"), TextOf("brief"));

                string TextOf(string key) => root.GetProperty(key).GetString() ?? throw new JsonException($"the field \"{key}\" is missing");
            });
            if (found is var (id, name, brief))
            {
                known.Remove(id);
                SaveRevision(id, 0, name, brief, ugc: false, official: true, "", document);
            }
            else
            {
                // The damaged one may be any of the known maps, so none is removed.
                known.Clear();
            }
        }
        return known.Count(id => Delete(id, 0));
    });

    /// <summary>Reserves an id under which only this player can publish, for some minutes. A client that missed the response can repeat the request.</summary>
    /// <param name="key">The map's public key: only its author has the private one. If the map is already published, it keeps its id.</param>
    public long? Reserve(Requester owner, string key = "") => Change<long?>(() =>
    {
        database.Run("DELETE FROM map_ids WHERE until < ?1", Now);
        var known = FindByKey(key, owner.Uuid)
            ?? (database.QueryNumber("SELECT id FROM map_ids WHERE owner = ?1 AND key = ?2 AND ?2 <> ''", owner.Uuid, key) is > 0 and var reserved ? reserved
                : null);
        return known is not null
            || EnsureCapacity(
                quotas.Maps, owner, s_maps, (id, creator) => _ = database.Run("DELETE FROM map_ids WHERE id = ?1", id) == 1 || Delete(id, creator))
            ? database.QueryNumber("INSERT OR REPLACE INTO map_ids(id, owner, until, key) VALUES(?1, ?2, ?3, ?4) RETURNING id",
                known, owner.Uuid, Now + ReservationSeconds, key)
            : null;
    });

    /// <summary>
    /// False if the id isn't reserved for this player; then nothing has changed. A client that missed the response can send the same map again.
    /// </summary>
    /// <param name="official">It counts as one of the game's own maps.</param>
    public bool Publish(long id, long creator, string name, string brief, bool ugc, bool official, string document) => Change(() =>
    {
        if (database.QueryText("DELETE FROM map_ids WHERE id = ?1 AND owner = ?2 AND until >= ?3 RETURNING key", id, creator, Now) is { } key)
        {
            SaveRevision(id, creator, name, brief, ugc, official, key, document);
            return true;
        }
        return database.QueryNumber("SELECT count(*) FROM maps WHERE id = ?1 AND creator = ?2 AND document = ?3", id, creator, document) == 1;
    });

    /// <summary>
    /// Registers another key for a published map. False if another map has the key, or if another account has published the map. The publisher can also go
    /// on using the first key: some day they may play an earlier version of the game.
    /// </summary>
    public bool Claim(long id, long creator, string key) => key.Length > 0 && database.InTransaction(() =>
    {
        if (FindByKey(key, creator) is { } known)
        {
            return known == id;
        }
        database.Run("INSERT OR IGNORE INTO first_keys SELECT id, key FROM maps WHERE id = ?1 AND creator = ?2 AND key <> ''", id, creator);
        return database.Run("UPDATE maps SET key = ?3 WHERE id = ?1 AND creator = ?2", id, creator, key) == 1;
    });

    public bool Remove(long id, long creator) => Change(() => Delete(id, creator));

    public bool Remove(string key, long account) => Change(() => FindByKey(key, account) is { } id && Delete(id));

    /// <param name="map">The id of a map, for its current revision, or that of a revision, which stays valid for a while after it was replaced.</param>
    public string? GetDocument(long map) => database.QueryText("""
        SELECT document FROM maps WHERE id = ?2 AND ?1 IN (id, state) UNION ALL SELECT document FROM removed_maps WHERE id = ?1
        """, map, MapIds.GetMapNumber(map));

    public MapRow? Find(long id) => database.Query(SelectMaps + "WHERE id = ?1", Read, id) is [var row] ? row : null;

    /// <summary>A random map, if possible none of these.</summary>
    public MapRow? GetRandom(IEnumerable<long> except) =>
        Find(database.QueryNumber($"SELECT id FROM maps ORDER BY id IN ({string.Join(',', except)}), random() LIMIT 1"));

    /// <summary>Ordered by the last change, the newest last.</summary>
    public List<long> GetIds(long creator) =>
        database.Query("SELECT id FROM maps WHERE creator = ?1 ORDER BY time, id LIMIT ?2", static row => row.GetInt64(0), creator, MaxListedMaps);

    public IReadOnlyList<long> Pick(LevelKind kind, bool areOfficial, int maxMaps)
    {
        long[] suitable = [.. _cache.Values.Where(map => map.IsOfficial == areOfficial && map.IsRace == (kind == LevelKind.Race))
            .Select(static map => map.RevisionId)];
        Random.Shared.Shuffle(suitable);
        return [.. suitable.Take(maxMaps)];
    }

    public bool Exists(long map) => _cache.ContainsKey(MapIds.GetMapNumber(map));

    public long GetCurrentRevisionId(long map, LevelKind kind) =>
        _cache.TryGetValue(MapIds.GetMapNumber(map), out var known) && known.IsRace == (kind == LevelKind.Race) ? known.RevisionId : 0;

    /// <summary>Updates the cache. Called after every change of a map here, and after matches, since the operator may remove maps meanwhile.</summary>
    public void RefreshCache()
    {
        lock (_refreshLock)
        {
            _cache = ReadAll(database);
        }
    }

    /// <summary>Returns one row more than a page if there are more pages.</summary>
    public List<MapRow> List(string order, int page)
    {
        var by = order == "top" ? "likes - hates DESC, id DESC" : "time DESC, id DESC";
        // The rows before the page are skipped by an index, since reading whole maps takes long.
        return database.Query($"{SelectMaps} WHERE id IN (SELECT id FROM maps ORDER BY {by} LIMIT ?1 OFFSET ?2) ORDER BY {by}",
            Read, PageSize + 1, page * PageSize);
    }

    public List<MapRow> ListByCreator(long creator, int page) =>
        database.Query(SelectMaps + "WHERE creator = ?3 ORDER BY time DESC, id DESC LIMIT ?1 OFFSET ?2", Read, PageSize + 1, page * PageSize, creator);

    /// <summary>One vote a day for each player and map.</summary>
    public bool Vote(Requester player, long map, bool likes) => database.InTransaction(() =>
    {
        var today = Now / 86400;
        database.Run("DELETE FROM votes WHERE day < ?1", today);
        return Exists(map)
            && database.Run("INSERT OR IGNORE INTO votes(player, map, day) VALUES(?1, ?2, ?3)", player.Uuid, map, today) == 1
            && (likes
                ? database.Run("UPDATE maps SET likes = likes + 1, is_liked = is_liked OR ?2 WHERE id = ?1",
                    map, player.Priority == Priority.RegularPlayer && quotas.ProtectingLikes.TryTake(player))
                : database.Run("UPDATE maps SET hates = hates + 1 WHERE id = ?1", map)) == 1;
    });

    public void SaveRaceScore(long player, long map, int score) =>
        database.Run("INSERT INTO races(player, map, score) VALUES(?1, ?2, ?3) ON CONFLICT DO UPDATE SET score = max(score, excluded.score)", player, map, score);

    /// <summary>Keeps a copy of a map that a player is building, in place of the previous copy.</summary>
    public bool Backup(Requester owner, string localId, string name, string brief, string document) => database.InTransaction(() =>
    {
        if (database.QueryNumber("SELECT count(*) FROM cloud WHERE owner = ?1 AND local_id = ?2", owner.Uuid, localId) == 0
            && !EnsureCapacity(quotas.MapBackups, owner, s_backups, (id, _) => database.Run("DELETE FROM cloud WHERE rowid = ?1", id)))
        {
            return false;
        }
        database.Run("""
            INSERT INTO cloud(owner, local_id, key, name, brief, time, document) VALUES(?1, ?2, ?3, ?4, ?5, ?6, ?7)
            ON CONFLICT DO UPDATE SET name = excluded.name, brief = excluded.brief, time = excluded.time, document = excluded.document
            """, owner.Uuid, localId, RandomNumberGenerator.GetHexString(32, true), name, brief, Now, document);
        return true;
    });

    public string? GetBackupDocument(string key) => database.QueryText("SELECT document FROM cloud WHERE key = ?1", key);

    public List<MapRow> ListBackups(long owner, int page, string webAddress) => database.Query(
        "SELECT local_id, name, brief, owner, time, key FROM cloud WHERE owner = ?3 ORDER BY time DESC, local_id LIMIT ?1 OFFSET ?2",
        row => new MapRow(row.GetString(0), row.GetString(1), row.GetString(2), row.GetInt64(3), 0, 0, false, false, row.GetInt64(4), null,
            $"{webAddress}/cloud/{row.GetString(5)}.json", $"{owner}_{row.GetString(0)}.json"),
        PageSize + 1, page * PageSize, owner);

    public bool RemoveBackup(long owner, string localId) => database.Run("DELETE FROM cloud WHERE owner = ?1 AND local_id = ?2", owner, localId) == 1;

    /// <summary>
    /// Whether one more item can be stored, if necessary in place of another: players within their own limit can always store one. If the address with the
    /// most items has more than its share, its newest one is removed, otherwise the oldest item, if possible one that nobody needs.
    /// </summary>
    private bool EnsureCapacity(Quota quota, Requester owner, StoredItemKind kind, Action<long, long> remove)
    {
        var (all, ofAddress, ofAccount) = database.Query(
            $"SELECT count(*), total(address = ?2), total(owner = ?1) FROM ({kind.Rows}) LEFT JOIN players ON uuid = owner",
            static row => (row.GetInt64(0), (long)row.GetDouble(1), (long)row.GetDouble(2)), owner.Uuid, owner.Address.ToString())[0];
        if (quota.Allows(owner, all, ofAddress, ofAccount))
        {
            return true;
        }
        if (quota.IsLimitReached(owner, 0, ofAccount))
        {
            return false;
        }
        var where = quota.IsLimitReached(owner, ofAddress, 0) ? "address = ?2" : "address NOT IN ('', '127.0.0.1')";
        // "played" is when an account's first match ended; 0 before that.
        var evictable = database.Query($"""
            SELECT max(id), owner, sum(number) AS item_count, played BETWEEN 1 AND ?1 AS is_regular
            FROM (SELECT max(id) AS id, owner, count(*) AS number FROM ({kind.Rows}) WHERE NOT stays GROUP BY owner) JOIN players ON uuid = owner
            WHERE {where} GROUP BY address, is_regular HAVING item_count > {ProtectedItemsPerAddress} ORDER BY is_regular, item_count DESC LIMIT 1
            """,
            static row => (
                Id: row.GetInt64(0), Owner: row.GetInt64(1), ItemCount: row.GetInt64(2), Priority: row.GetBoolean(3) ? Priority.RegularPlayer
                    : Priority.NewAccount),
            RegularPlayers.GetCutoffTime(clock), owner.Address.ToString());
        if (evictable is [var (id, creator, countOfAddress, priority)] && quota.CanBeEvicted(priority, countOfAddress, owner, ofAddress))
        {
            remove(id, creator);
            return true;
        }
        // An address that has the protected number of items can only replace its own.
        var oldest = database.Query($"""
            SELECT id, owner FROM ({kind.Rows}) LEFT JOIN players ON uuid = owner WHERE ?1 OR address = ?2 ORDER BY stays, time, id LIMIT 1
            """, static row => (Id: row.GetInt64(0), Owner: row.GetInt64(1)), ofAddress < ProtectedItemsPerAddress, owner.Address.ToString())[0];
        WireLog.InfoThrottled($"Limit reached for {kind.Name}. Each new one replaces the oldest one, if possible one that nobody needs.");
        remove(oldest.Id, oldest.Owner);
        return true;
    }

    // Only columns of an index, so that no documents are read.
    private static Dictionary<long, CachedMap> ReadAll(Database database) =>
        new(database.Query("SELECT id, state, official, is_race FROM maps", static row =>
            KeyValuePair.Create(row.GetInt64(0), new CachedMap(row.GetInt64(1), row.GetBoolean(2), row.GetBoolean(3)))));

    private T Change<T>(Func<T> work)
    {
        var result = database.InTransaction(work);
        RefreshCache();
        return result;
    }

    private long? FindByKey(string key, long account) => key.Length > 0 && database.QueryNumber("""
        SELECT id FROM maps WHERE key = ?1 UNION ALL SELECT id FROM maps JOIN first_keys ON map = id WHERE creator = ?2 AND first_keys.key = ?1
        """, key, account) is > 0 and var id ? id : null;

    /// <summary>Adds a map, or replaces its revision; it keeps its votes.</summary>
    private void SaveRevision(long id, long creator, string name, string brief, bool ugc, bool official, string key, string document)
    {
        var revision = MapIds.GetRevisionId(id, document);
        ArchiveRevision(id, revision);
        database.Run("""
            INSERT INTO maps(id, creator, name, brief, ugc, official, is_race, time, document, key, state) VALUES(?1, ?2, ?3, ?4, ?5, ?6, ?7, ?8, ?9, ?10, ?11)
            ON CONFLICT DO UPDATE SET creator = excluded.creator, name = excluded.name, brief = excluded.brief, ugc = excluded.ugc,
                official = excluded.official, is_race = excluded.is_race, time = excluded.time, document = excluded.document, state = excluded.state
            WHERE (state, creator) <> (excluded.state, excluded.creator)
            """, id, creator, name, brief, ugc, official, IsRace(document), Now, document, key, revision);
    }

    /// <summary>Keeps a replaced or removed revision for a while: players in a match, or on the way into one, may still have to download it.</summary>
    /// <param name="next">The revision that replaces it; 0 if the map is removed.</param>
    private void ArchiveRevision(long id, long next = 0)
    {
        database.Run("DELETE FROM removed_maps WHERE time < ?1 OR id IN (SELECT id FROM removed_maps ORDER BY time DESC, id DESC LIMIT -1 OFFSET ?2)",
            Now - ArchiveSeconds, MaxArchivedRevisions);
        database.Run("INSERT OR REPLACE INTO removed_maps SELECT state, ?3, document FROM maps WHERE id = ?1 AND state <> ?2", id, next, Now);
    }

    private bool Delete(long id, long creator) =>
        database.QueryNumber("SELECT count(*) FROM maps WHERE id = ?1 AND creator = ?2", id, creator) == 1 && Delete(id);

    private bool Delete(long id)
    {
        ArchiveRevision(id);
        database.Run("DELETE FROM votes WHERE map = ?1", id);
        database.Run("DELETE FROM races WHERE map = ?1", id);
        database.Run("DELETE FROM first_keys WHERE map = ?1", id);
        return database.Run("DELETE FROM maps WHERE id = ?1", id) == 1;
    }

    private static MapRow Read(SqliteDataReader row) => new(row.GetInt64(0).ToString(CultureInfo.InvariantCulture), row.GetString(1), row.GetString(2),
        row.GetInt64(3), row.GetInt64(4), row.GetInt64(5), row.GetBoolean(6), row.GetBoolean(7), row.GetInt64(8),
        row.GetInt64(9).ToString(CultureInfo.InvariantCulture));

    private static bool IsRace(string document)
    {
        using var map = JsonDocument.Parse(document);
        return map.RootElement.TryGetProperty(ModeKey, out var mode)
            && mode.ValueKind == JsonValueKind.Number && mode.TryGetInt32(out var number) && number == RaceMode;
    }

    private static bool HasContent(JsonElement map) => new[] { "objects", "terrain" }.Any(part =>
        map.TryGetProperty(part, out var items) && items.ValueKind == JsonValueKind.Array && items.GetArrayLength() > 0);
}
