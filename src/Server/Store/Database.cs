using Microsoft.Data.Sqlite;
using SQLitePCL;

namespace Server;

/// <summary>
/// The persistent data. All threads share one connection, one at a time. Changes that belong together go through <see cref="InTransaction"/>, so that a crash
/// or a power failure leaves either all of them or none.
/// </summary>
internal sealed class Database : IDisposable
{
    private readonly Lock _gate = new();
    private readonly SqliteConnection _connection;

    /// <param name="folder">Null keeps everything in memory.</param>
    /// <param name="fill">
    /// Writes the content that comes with the game. Only the server passes it, and then the whole file is checked first. Other users of the database skip
    /// that check: it would block a running server.
    /// </param>
    public Database(string? folder, Action<Database>? fill = null)
    {
        var file = folder is null ? ":memory:" : GetFilePath(folder);
        _connection = new SqliteConnection(new SqliteConnectionStringBuilder { DataSource = file, Pooling = false }.ToString());
        try
        {
            if (folder is not null)
            {
                Directory.CreateDirectory(folder);
                SqliteJournal.DeleteMismatched(file);
            }
            _connection.Open();
            Run("PRAGMA busy_timeout = 2000");
            // Checked before anything is written, so that the rest of a damaged file can still be recovered.
            if (fill is not null && QueryText("PRAGMA quick_check(1)") is not "ok")
            {
                throw new SqliteException("The integrity check failed.", raw.SQLITE_CORRUPT);
            }
            // The file is complete whenever nothing is being written, so that it can simply be copied.
            Run("PRAGMA journal_mode = TRUNCATE");
            Run("PRAGMA synchronous = FULL");
            Schema.Migrate(this, _connection);
            if (Id == 0)
            {
                Run($"PRAGMA application_id = {Random.Shared.Next(1, int.MaxValue)}");
            }
            fill?.Invoke(this);
        }
        catch (Exception e)
        {
            _connection.Dispose();
            if (e is SqliteException or IOException or UnauthorizedAccessException)
            {
                throw ServerDataException.Create(file, e);
            }
            throw;
        }
    }

    /// <summary>Identifies this database: the ids of maps and players are only valid within it.</summary>
    public long Id => QueryNumber("PRAGMA application_id");

    public static string GetFilePath(string folder) => Path.Combine(folder, "server.db");

    public void Dispose()
    {
        lock (_gate)
        {
            _connection.Dispose();
        }
    }

    /// <summary>Runs the work in a transaction, which is rolled back if it throws.</summary>
    public T InTransaction<T>(Func<T> work)
    {
        lock (_gate)
        {
            using var transaction = _connection.BeginTransaction();
            var result = work();
            transaction.Commit();
            return result;
        }
    }

    /// <summary>Returns the number of changed rows.</summary>
    public int Run(string sql, params ReadOnlySpan<object?> values)
    {
        lock (_gate)
        {
            using var command = Command(sql, values);
            return command.ExecuteNonQuery();
        }
    }

    public List<T> Query<T>(string sql, Func<SqliteDataReader, T> read, params ReadOnlySpan<object?> values)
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

    public long QueryNumber(string sql, params ReadOnlySpan<object?> values) =>
        Query(sql, static row => row.IsDBNull(0) ? 0 : row.GetInt64(0), values) is [var first, ..] ? first : 0;

    public string? QueryText(string sql, params ReadOnlySpan<object?> values) =>
        Query(sql, static row => row.GetString(0), values) is [var first, ..] ? first : null;

    /// <summary>The values replace ?1, ?2...</summary>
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
