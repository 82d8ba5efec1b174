using System.Buffers;
using System.Globalization;
using System.Text.Encodings.Web;
using System.Text.Json;

namespace EngineApi;

/// <summary>Integers, floats and strings by name, stored in a JSON file that a person can edit.</summary>
internal sealed class PreferenceStore
{
    /// <summary>The maximum time that a frame waits for the disk. Writing continues in the background.</summary>
    private static readonly TimeSpan s_saveTimeout = TimeSpan.FromMilliseconds(200);

    private readonly string _file;
    private readonly Action<string, byte[]> _write;
    private readonly SortedDictionary<string, object> _values = new(StringComparer.Ordinal);

    /// <summary>Changes since the last save; null for removed values. Another instance of the game may have written other values meanwhile.</summary>
    private readonly Dictionary<string, object?> _changes = [];

    /// <summary>Changes that are being written, or couldn't be. Until the disk has all of them, the values in the file are older.</summary>
    private readonly Dictionary<string, object?> _changesBeingWritten = [];

    /// <summary>The next content of the file. A slow disk only gets the latest.</summary>
    private byte[]? _nextContent;

    /// <summary>The running or last write; true if it succeeded.</summary>
    private Task<bool> _writeTask = Task.FromResult(true);

    /// <param name="write">Replaces writing to the disk, for tests.</param>
    public PreferenceStore(string file, Action<string, byte[]>? write = null)
    {
        (_file, _write) = (file, write ?? (static (path, content) => AtomicFile.Write(path, content)));
        try
        {
            Read();
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException || IsCorruption(e))
        {
            Debug.LogError($"{file} can't be read, starting with empty preferences: {e.Message}{BackUpCorruptedFile()}");
        }
    }

    public object? Find(string key) => _values.GetValueOrDefault(key);

    public void Set(string key, object value)
    {
        if (!value.Equals(Find(key)))
        {
            _changes[key] = _values[key] = value;
        }
    }

    public void Remove(string key)
    {
        if (_values.Remove(key))
        {
            _changes[key] = null;
        }
    }

    public void Clear()
    {
        foreach (var key in _values.Keys.ToArray())
        {
            Remove(key);
        }
    }

    public void Save()
    {
        var (isDone, isSaved) = (_writeTask.IsCompleted, _writeTask is { IsCompletedSuccessfully: true, Result: true });
        if (isSaved)
        {
            _changesBeingWritten.Clear();
        }
        try
        {
            MergeFile();
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            LogSaveError(e);
            return;
        }
        if (_changes.Count == 0 && (isSaved || !isDone))
        {
            return;
        }
        foreach (var (key, value) in _changes)
        {
            _changesBeingWritten[key] = value;
        }
        _changes.Clear();
        _nextContent = Serialize();
        _writeTask = _writeTask.ContinueWith(
            before => Interlocked.Exchange(ref _nextContent, null) is { } content ? Write(content) : before.Result, TaskScheduler.Default);
        if (isDone)
        {
            _writeTask.Wait(s_saveTimeout);
        }
    }

    /// <summary>Saves, and waits for the disk however long it takes. The store can still be used afterwards.</summary>
    public void SaveAndWait()
    {
        // A write that is still running may fail, and is then repeated.
        _writeTask.Wait();
        Save();
        _writeTask.Wait();
    }

    private bool Write(byte[] content)
    {
        try
        {
            _write(_file, content);
            return true;
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            LogSaveError(e);
            return false;
        }
    }

    private void LogSaveError(Exception e) => Debug.LogError($"{_file}: the preferences can't be saved: {e.Message}");

    /// <summary>Reads what other instances of the game have written, and applies this one's changes to it.</summary>
    private void MergeFile()
    {
        try
        {
            Read();
        }
        catch (Exception e) when (IsCorruption(e))
        {
            // The file was damaged while the game was running: the values in memory are better.
        }
        foreach (var (key, value) in _changesBeingWritten.Concat(_changes))
        {
            if (value is null)
            {
                _values.Remove(key);
            }
            else
            {
                _values[key] = value;
            }
        }
    }

    /// <summary>InvalidOperationException is thrown for half a surrogate pair.</summary>
    private static bool IsCorruption(Exception e) => e is JsonException or InvalidOperationException;

    /// <summary>Replaces all values with those in the file, or none of them if it is damaged.</summary>
    private void Read()
    {
        if (!File.Exists(_file))
        {
            return;
        }
        // Read as text: editors may use another encoding, and a damaged byte then only costs its character.
        using var document = JsonDocument.Parse(File.ReadAllText(_file), new JsonDocumentOptions { AllowTrailingCommas = true, CommentHandling = JsonCommentHandling.Skip });
        if (document.RootElement.ValueKind != JsonValueKind.Object)
        {
            throw new JsonException("expected a JSON object");
        }
        var read = document.RootElement.EnumerateObject().Select(static entry => (entry.Name, Value: ValueOf(entry))).ToArray();
        _values.Clear();
        foreach (var (name, value) in read)
        {
            _values[name] = value;
        }
    }

    private static object ValueOf(JsonProperty entry) => entry.Value.ValueKind switch
    {
        JsonValueKind.String => entry.Value.GetString()!,
        JsonValueKind.Number when entry.Value.TryGetInt32(out var whole) => whole,
        JsonValueKind.Number when float.IsFinite(entry.Value.GetSingle()) => entry.Value.GetSingle(),
        _ => throw new JsonException($"\"{entry.Name}\" is neither a number nor a string"),
    };

    private byte[] Serialize()
    {
        var buffer = new ArrayBufferWriter<byte>();
        using (var writer = new Utf8JsonWriter(buffer, new JsonWriterOptions { Indented = true, Encoder = JavaScriptEncoder.UnsafeRelaxedJsonEscaping }))
        {
            writer.WriteStartObject();
            foreach (var (key, value) in _values)
            {
                writer.WritePropertyName(key);
                switch (value)
                {
                    case int whole:
                        writer.WriteNumberValue(whole);
                        break;
                    case float fraction:
                        // The decimal point distinguishes 1.0 from the integer 1.
                        var digits = fraction.ToString("R", CultureInfo.InvariantCulture);
                        writer.WriteRawValue(digits.AsSpan().ContainsAny(".E") ? digits : digits + ".0");
                        break;
                    default:
                        writer.WriteStringValue((string)value);
                        break;
                }
            }
            writer.WriteEndObject();
        }
        return buffer.WrittenSpan.ToArray();
    }

    /// <summary>Renames the file and returns a sentence about that for the log; empty if it fails.</summary>
    private string BackUpCorruptedFile()
    {
        try
        {
            File.Move(_file, _file + ".broken", overwrite: true);
            return $" The old file is kept as {Path.GetFileName(_file)}.broken.";
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            return "";
        }
    }
}
