namespace Server;

/// <summary>What the database looks like, and how an older one becomes so.</summary>
internal static class Schema
{
    /// <summary>Each brings a database one version further; one that is published never changes.</summary>
    private static readonly string[] s_steps =
    [
        // Accounts are known by their public keys. Of each the table keeps from where it was used last, since all accounts of one address share what
        // one address may keep, and when it first played a match to its end.
        """
        CREATE TABLE players(
            uuid INTEGER PRIMARY KEY AUTOINCREMENT, key BLOB NOT NULL UNIQUE, profile TEXT NOT NULL,
            coins INTEGER NOT NULL DEFAULT 0, experience INTEGER NOT NULL DEFAULT 0, score INTEGER NOT NULL DEFAULT 100, event INTEGER NOT NULL DEFAULT 0,
            address TEXT NOT NULL DEFAULT '', played INTEGER NOT NULL DEFAULT 0);
        INSERT INTO sqlite_sequence(name, seq) VALUES('players', 1000000);
        """,
        // A map keeps its number, whatever becomes of it, and each of its states has a name. It is liked when somebody likes it whose account wasn't made
        // for that. The indexes are for the lists, which every player turns over, and spare whoever looks through all maps the documents.
        """
        CREATE TABLE map_ids(id INTEGER PRIMARY KEY AUTOINCREMENT, owner INTEGER NOT NULL, until INTEGER NOT NULL, key TEXT NOT NULL DEFAULT '');
        INSERT INTO sqlite_sequence(name, seq) VALUES('map_ids', 100000);
        CREATE TABLE maps(
            id INTEGER PRIMARY KEY, creator INTEGER NOT NULL, name TEXT NOT NULL, brief TEXT NOT NULL,
            ugc INTEGER NOT NULL, official INTEGER NOT NULL, is_race INTEGER NOT NULL, time INTEGER NOT NULL,
            likes INTEGER NOT NULL DEFAULT 0, hates INTEGER NOT NULL DEFAULT 0, is_liked INTEGER NOT NULL DEFAULT 0,
            state INTEGER NOT NULL DEFAULT 0, key TEXT NOT NULL DEFAULT '', document TEXT NOT NULL);
        CREATE INDEX maps_by_creator ON maps(creator, is_liked);
        CREATE INDEX maps_by_kind ON maps(official, is_race, state);
        CREATE INDEX maps_by_liking ON maps(likes - hates, id);
        CREATE INDEX maps_by_key ON maps(key);
        CREATE INDEX maps_by_time ON maps(time);
        CREATE TABLE removed_maps(id INTEGER PRIMARY KEY, time INTEGER NOT NULL, document TEXT NOT NULL);
        CREATE TABLE votes(player INTEGER, map INTEGER, day INTEGER NOT NULL, PRIMARY KEY(player, map)) WITHOUT ROWID;
        CREATE TABLE cloud(
            owner INTEGER, local_id TEXT, key TEXT NOT NULL UNIQUE, name TEXT NOT NULL, brief TEXT NOT NULL, time INTEGER NOT NULL, document TEXT NOT NULL,
            PRIMARY KEY(owner, local_id));
        CREATE TABLE races(player INTEGER, map INTEGER, score INTEGER NOT NULL, PRIMARY KEY(player, map)) WITHOUT ROWID;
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
