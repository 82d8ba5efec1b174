using Microsoft.Data.Sqlite;

namespace Server;

/// <summary>
/// What lasts. One connection that all threads take turns on; whatever belongs together goes through <see cref="Together"/>, so that there is
/// all of it or nothing, whenever the machine goes out.
/// </summary>
internal sealed class Database : IDisposable
{
    private const string Tables = """
        CREATE TABLE IF NOT EXISTS players(
            uuid INTEGER PRIMARY KEY AUTOINCREMENT, secret BLOB NOT NULL UNIQUE, profile TEXT NOT NULL,
            coins INTEGER NOT NULL DEFAULT 0, experience INTEGER NOT NULL DEFAULT 0, score INTEGER NOT NULL DEFAULT 100, event INTEGER NOT NULL DEFAULT 0);
        CREATE TABLE IF NOT EXISTS map_ids(id INTEGER PRIMARY KEY AUTOINCREMENT, owner INTEGER NOT NULL, until INTEGER NOT NULL);
        CREATE TABLE IF NOT EXISTS maps(
            id INTEGER PRIMARY KEY, creator INTEGER NOT NULL, name TEXT NOT NULL, brief TEXT NOT NULL, ugc INTEGER NOT NULL, official INTEGER NOT NULL, is_race INTEGER NOT NULL,
            time INTEGER NOT NULL, likes INTEGER NOT NULL DEFAULT 0, hates INTEGER NOT NULL DEFAULT 0, document TEXT NOT NULL);
        CREATE INDEX IF NOT EXISTS maps_by_creator ON maps(creator);
        CREATE TABLE IF NOT EXISTS votes(player INTEGER, map INTEGER, day INTEGER NOT NULL, PRIMARY KEY(player, map)) WITHOUT ROWID;
        CREATE TABLE IF NOT EXISTS cloud(
            owner INTEGER, local_id TEXT, key TEXT NOT NULL UNIQUE, name TEXT NOT NULL, brief TEXT NOT NULL, time INTEGER NOT NULL, document TEXT NOT NULL,
            PRIMARY KEY(owner, local_id));
        CREATE TABLE IF NOT EXISTS races(player INTEGER, map INTEGER, score INTEGER NOT NULL, PRIMARY KEY(player, map)) WITHOUT ROWID;
        INSERT INTO sqlite_sequence(name, seq) SELECT 'players', 1000000 WHERE NOT EXISTS(SELECT 1 FROM sqlite_sequence WHERE name = 'players');
        INSERT INTO sqlite_sequence(name, seq) SELECT 'map_ids', 100000 WHERE NOT EXISTS(SELECT 1 FROM sqlite_sequence WHERE name = 'map_ids');
        """;

    private readonly Lock _gate = new();
    private readonly SqliteConnection _connection;

    /// <param name="folder">Null keeps everything in memory.</param>
    public Database(string? folder)
    {
        if (folder is not null)
        {
            Directory.CreateDirectory(folder);
        }
        var options = new SqliteConnectionStringBuilder { DataSource = folder is null ? ":memory:" : Path.Combine(folder, "server.db"), Pooling = false };
        _connection = new SqliteConnection(options.ToString());
        _connection.Open();
        Run("PRAGMA journal_mode = WAL");
        Run("PRAGMA synchronous = FULL");
        Run("PRAGMA busy_timeout = 2000");
        Run(Tables);
    }

    public void Dispose()
    {
        lock (_gate)
        {
            _connection.Dispose();
        }
    }

    /// <summary>All of it happens, or, when it throws, nothing.</summary>
    public T Together<T>(Func<T> work)
    {
        lock (_gate)
        {
            using var transaction = _connection.BeginTransaction();
            var result = work();
            transaction.Commit();
            return result;
        }
    }

    /// <summary>The number of rows that changed.</summary>
    public int Run(string sql, params ReadOnlySpan<object?> values)
    {
        lock (_gate)
        {
            using var command = Command(sql, values);
            return command.ExecuteNonQuery();
        }
    }

    public List<T> Rows<T>(string sql, Func<SqliteDataReader, T> read, params ReadOnlySpan<object?> values)
    {
        lock (_gate)
        {
            using var command = Command(sql, values);
            using var reader = command.ExecuteReader();
            var rows = new List<T>();
            while (reader.Read())
            {
                rows.Add(read(reader));
            }
            return rows;
        }
    }

    public long Number(string sql, params ReadOnlySpan<object?> values) =>
        Rows(sql, static row => row.IsDBNull(0) ? 0 : row.GetInt64(0), values) is [var first, ..] ? first : 0;

    public string? Text(string sql, params ReadOnlySpan<object?> values) => Rows(sql, static row => row.GetString(0), values) is [var first, ..] ? first : null;

    /// <summary>The values take the places of ?1, ?2...</summary>
    private SqliteCommand Command(string sql, ReadOnlySpan<object?> values)
    {
        var command = _connection.CreateCommand();
        command.CommandText = sql;
        for (var i = 0; i < values.Length; i++)
        {
            command.Parameters.AddWithValue($"?{i + 1}", values[i] ?? DBNull.Value);
        }
        return command;
    }
}
