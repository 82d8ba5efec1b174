using Microsoft.Data.Sqlite;

namespace Server;

/// <summary>
/// What lasts. One connection that all threads take turns on; whatever belongs together goes through <see cref="Together"/>, so that there is
/// all of it or nothing, whenever the machine goes out.
/// </summary>
internal sealed class Database : IDisposable
{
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
        try
        {
            Schema.Renew(this);
            if (Id == 0)
            {
                Run($"PRAGMA application_id = {Random.Shared.Next(1, int.MaxValue)}");
            }
        }
        catch
        {
            _connection.Dispose();
            throw;
        }
    }

    /// <summary>Tells this collection from all others: the numbers of maps and players mean something only within it.</summary>
    public long Id => Number("PRAGMA application_id");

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
