using Microsoft.Data.Sqlite;

namespace Server;

/// <summary>What the database looks like, and how an older one becomes so.</summary>
internal static class Schema
{
    /// <summary>
    /// Each brings a database one version further, and its place is the version's number. People have data of every one of them: this list only grows.
    /// Nothing in it is ever changed, moved or merged, also not to make new databases in fewer steps. What they held lies in the tests' "Data".
    /// </summary>
    private static readonly string[] s_steps =
    [
        // The first were made before versions had numbers.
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
        // The lists of maps, which every player turns over.
        """
        CREATE INDEX maps_by_liking ON maps(likes - hates, id);
        """,
        """
        CREATE TABLE removed_maps(id INTEGER PRIMARY KEY, time INTEGER NOT NULL, document TEXT NOT NULL);
        """,
        // From where an account was used last: all accounts of one address share what one address may keep.
        """
        ALTER TABLE players ADD COLUMN address TEXT NOT NULL DEFAULT '';
        """,
        """
        ALTER TABLE players RENAME COLUMN secret TO key;
        """,
        // When an account has first played a match to its end, and whether a map is liked by somebody whose account wasn't made for that. The indexes
        // spare whoever looks through all maps the documents.
        """
        ALTER TABLE players ADD COLUMN played INTEGER NOT NULL DEFAULT 0;
        UPDATE players SET played = 1 WHERE experience > 0;
        ALTER TABLE maps ADD COLUMN is_liked INTEGER NOT NULL DEFAULT 0;
        UPDATE maps SET is_liked = likes > 0;
        DROP INDEX maps_by_creator;
        CREATE INDEX maps_by_creator ON maps(creator, is_liked);
        CREATE INDEX maps_by_kind ON maps(official, is_race);
        """,
        // A map keeps its number, whatever becomes of it, and each of its states has a name.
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
        // Once players told a secret, and the server kept its hash. That is their private key now. States were named by the number alone.
        """
        UPDATE players SET key = public_key(key) WHERE length(key) = 32;
        UPDATE maps SET state = map_state(id, document) WHERE state = id;
        """,
        // The oldest make room when there are too many.
        """
        DROP INDEX maps_by_creator;
        CREATE INDEX maps_by_creator ON maps(creator, is_liked, time);
        """,
    ];

    /// <summary>
    /// What earlier servers needn't know of: with it the version stays, and whoever goes back to one of them still has their data. By the first key of a map
    /// earlier games know it.
    /// </summary>
    private const string Beside = "CREATE TABLE IF NOT EXISTS first_keys(map INTEGER PRIMARY KEY, key TEXT NOT NULL)";

    public static void Renew(Database database, SqliteConnection connection)
    {
        var version = VersionOf(database);
        if (version > s_steps.Length)
        {
            throw new NewerDataException(connection.DataSource);
        }
        if (version < s_steps.Length)
        {
            connection.CreateFunction("public_key", (byte[] privateKey) => LoginToken.PublicKey(privateKey));
            connection.CreateFunction("map_state", (long map, string document) => MapState.Of(map, document));
            // Whatever ends it, the next start finds what was there.
            database.Together(() => database.Run($"{string.Concat(s_steps.Skip(version))} PRAGMA user_version = {s_steps.Length}"));
        }
        database.Run(Beside);
    }

    /// <summary>Once there were only two steps, which led to what is the seventh version, and the numbers began anew. No other so low knows players by keys.</summary>
    private static int VersionOf(Database database)
    {
        var version = (int)database.Number("PRAGMA user_version");
        if (version is not (1 or 2) || database.Number("SELECT count(*) FROM pragma_table_info('players') WHERE name = 'key'") == 0)
        {
            return version;
        }
        if (version == 2)
        {
            return 7;
        }
        // Its very first start ended after the first step, before anybody could come.
        database.Run("DROP TABLE players");
        return 0;
    }
}
