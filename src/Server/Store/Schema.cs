using Microsoft.Data.Sqlite;

namespace Server;

/// <summary>The database schema, and the migrations from earlier versions.</summary>
internal static class Schema
{
    /// <summary>
    /// Each step brings a database one version further, and its position is the version's number. Since players have databases of every version, steps are only
    /// ever added: none is changed, moved or merged, not even to create new databases in fewer steps. Databases of earlier versions are in the tests' "Data".
    /// </summary>
    private static readonly string[] s_migrations =
    [
        // The first databases were made before versions had numbers, so they have these tables already. "event" counts the kills in the seasonal event,
        // "until" is the time at which the reservation of a map's id ends, "ugc" tells whether the player has published the map for the gallery.
        """
        CREATE TABLE IF NOT EXISTS players(
            uuid INTEGER PRIMARY KEY AUTOINCREMENT, secret BLOB NOT NULL UNIQUE, profile TEXT NOT NULL,
            coins INTEGER NOT NULL DEFAULT 0, experience INTEGER NOT NULL DEFAULT 0, score INTEGER NOT NULL DEFAULT 100, event INTEGER NOT NULL DEFAULT 0);
        CREATE TABLE IF NOT EXISTS map_ids(id INTEGER PRIMARY KEY AUTOINCREMENT, owner INTEGER NOT NULL, until INTEGER NOT NULL);
        CREATE TABLE IF NOT EXISTS maps(
            id INTEGER PRIMARY KEY, creator INTEGER NOT NULL, name TEXT NOT NULL, brief TEXT NOT NULL,
            ugc INTEGER NOT NULL, official INTEGER NOT NULL, is_race INTEGER NOT NULL,
            time INTEGER NOT NULL, likes INTEGER NOT NULL DEFAULT 0, hates INTEGER NOT NULL DEFAULT 0, document TEXT NOT NULL);
        CREATE INDEX IF NOT EXISTS maps_by_creator ON maps(creator);
        CREATE TABLE IF NOT EXISTS votes(player INTEGER, map INTEGER, day INTEGER NOT NULL, PRIMARY KEY(player, map)) WITHOUT ROWID;
        CREATE TABLE IF NOT EXISTS cloud(
            owner INTEGER, local_id TEXT, key TEXT NOT NULL UNIQUE, name TEXT NOT NULL, brief TEXT NOT NULL, time INTEGER NOT NULL, document TEXT NOT NULL,
            PRIMARY KEY(owner, local_id));
        CREATE TABLE IF NOT EXISTS races(player INTEGER, map INTEGER, score INTEGER NOT NULL, PRIMARY KEY(player, map)) WITHOUT ROWID;
        INSERT INTO sqlite_sequence(name, seq) SELECT 'players', 1000000 WHERE NOT EXISTS(SELECT 1 FROM sqlite_sequence WHERE name = 'players');
        INSERT INTO sqlite_sequence(name, seq) SELECT 'map_ids', 100000 WHERE NOT EXISTS(SELECT 1 FROM sqlite_sequence WHERE name = 'map_ids');
        """,
        // For the lists of maps, which every player browses.
        """
        CREATE INDEX maps_by_liking ON maps(likes - hates, id);
        """,
        """
        CREATE TABLE removed_maps(id INTEGER PRIMARY KEY, time INTEGER NOT NULL, document TEXT NOT NULL);
        """,
        // The address from which an account was last used: accounts that share an address share its quota.
        """
        ALTER TABLE players ADD COLUMN address TEXT NOT NULL DEFAULT '';
        """,
        """
        ALTER TABLE players RENAME COLUMN secret TO key;
        """,
        // When an account's first match ended, and whether a map is liked by an account that wasn't created for that purpose. With the indexes,
        // queries over all maps don't read the documents.
        """
        ALTER TABLE players ADD COLUMN played INTEGER NOT NULL DEFAULT 0;
        UPDATE players SET played = 1 WHERE experience > 0;
        ALTER TABLE maps ADD COLUMN is_liked INTEGER NOT NULL DEFAULT 0;
        UPDATE maps SET is_liked = likes > 0;
        DROP INDEX maps_by_creator;
        CREATE INDEX maps_by_creator ON maps(creator, is_liked);
        CREATE INDEX maps_by_kind ON maps(official, is_race);
        """,
        // A map keeps its id whatever happens to it, and each revision (state) has one of its own. The key is a public key that also identifies the map.
        """
        ALTER TABLE maps ADD COLUMN state INTEGER NOT NULL DEFAULT 0;
        UPDATE maps SET state = id;
        ALTER TABLE maps ADD COLUMN key TEXT NOT NULL DEFAULT '';
        ALTER TABLE map_ids ADD COLUMN key TEXT NOT NULL DEFAULT '';
        CREATE INDEX maps_by_key ON maps(key);
        CREATE INDEX maps_by_time ON maps(time);
        DROP INDEX maps_by_kind;
        CREATE INDEX maps_by_kind ON maps(official, is_race, state);
        """,
        // Players used to send a secret, of which the server kept a hash. That hash is now their private key. Revisions had the map's id.
        """
        UPDATE players SET key = public_key(key) WHERE length(key) = 32;
        UPDATE maps SET state = map_state(id, document) WHERE state = id;
        """,
        // For removing the oldest maps when there are too many.
        """
        DROP INDEX maps_by_creator;
        CREATE INDEX maps_by_creator ON maps(creator, is_liked, time);
        """,
    ];

    /// <summary>
    /// Tables that earlier servers can ignore. They don't change the version, so that players who go back to an earlier version keep their data. Earlier
    /// versions of the game identify a map by its first key.
    /// </summary>
    private const string OptionalTables = "CREATE TABLE IF NOT EXISTS first_keys(map INTEGER PRIMARY KEY, key TEXT NOT NULL)";

    public static void Migrate(Database database, SqliteConnection connection)
    {
        var version = GetVersion(database);
        if (version > s_migrations.Length)
        {
            throw new NewerDataException(connection.DataSource);
        }
        if (version < s_migrations.Length)
        {
            connection.CreateFunction("public_key", (byte[] privateKey) => SignedChallenge.GetPublicKey(privateKey));
            connection.CreateFunction("map_state", (long map, string document) => MapIds.GetRevisionId(map, document));
            // In a transaction: if it is interrupted, the next start finds the old state.
            database.InTransaction(() => database.Run($"{string.Concat(s_migrations.Skip(version))} PRAGMA user_version = {s_migrations.Length}"));
        }
        database.Run(OptionalTables);
    }

    /// <summary>
    /// For a time there were only two steps, which led to what is version 7 now. Only databases from then have a low version although their table of players
    /// has the column "key".
    /// </summary>
    private static int GetVersion(Database database)
    {
        var version = (int)database.QueryNumber("PRAGMA user_version");
        if (version is not (1 or 2) || database.QueryNumber("SELECT count(*) FROM pragma_table_info('players') WHERE name = 'key'") == 0)
        {
            return version;
        }
        if (version == 2)
        {
            return 7;
        }
        // The very first start was interrupted after the first step, so there is no data yet.
        database.Run("DROP TABLE players");
        return 0;
    }
}
