namespace Server;

/// <summary>What the database looks like, and how an older one becomes so.</summary>
internal static class Schema
{
    /// <summary>Each brings a database one version further; one that is published never changes. The first also takes those that had no number yet.</summary>
    private static readonly string[] s_steps =
    [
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
        // Public keys take the places of the secrets' hashes, each at its account's next login.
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
        // A map keeps its number, whatever becomes of it, and each of its states has a name. Those from before are known by the number alone until they
        // change.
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
    ];

    public static void Renew(Database database)
    {
        var version = (int)database.Number("PRAGMA user_version");
        if (version > s_steps.Length)
        {
            throw new NewerDataException();
        }
        foreach (var step in s_steps.Skip(version))
        {
            version++;
            database.Together(() => database.Run($"{step}; PRAGMA user_version = {version}"));
        }
    }
}
