using System.Buffers;
using System.Globalization;
using System.Text.Encodings.Web;
using System.Text.Json;

namespace EngineApi;

/// <summary>Whole numbers, fractions and texts by name, kept in a JSON file that a person can edit.</summary>
internal sealed class PreferenceStore
{
    private readonly string _file;
    private readonly SortedDictionary<string, object> _values = new(StringComparer.Ordinal);
    private bool _changed;

    public PreferenceStore(string file)
    {
        _file = file;
        try
        {
            if (File.Exists(file))
            {
                Read(File.ReadAllBytes(file));
            }
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException or JsonException)
        {
            _values.Clear();
            Debug.LogError($"{file} can't be read, starting with empty preferences: {e.Message}{KeepBroken()}");
        }
    }

    public object? Find(string key) => _values.GetValueOrDefault(key);

    public void Set(string key, object value)
    {
        if (!value.Equals(Find(key)))
        {
            _values[key] = value;
            _changed = true;
        }
    }

    public void Remove(string key) => _changed |= _values.Remove(key);

    public void Clear()
    {
        _changed |= _values.Count > 0;
        _values.Clear();
    }

    public void Save()
    {
        if (!_changed)
        {
            return;
        }
        try
        {
            WholeFile.Write(_file, Text());
            _changed = false;
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            Debug.LogError($"{_file}: the preferences can't be saved: {e.Message}");
        }
    }

    private void Read(byte[] bytes)
    {
        using var document = JsonDocument.Parse(bytes, new JsonDocumentOptions { AllowTrailingCommas = true, CommentHandling = JsonCommentHandling.Skip });
        if (document.RootElement.ValueKind != JsonValueKind.Object)
        {
            throw new JsonException("it is no list of names and values");
        }
        foreach (var entry in document.RootElement.EnumerateObject())
        {
            _values[entry.Name] = entry.Value.ValueKind switch
            {
                JsonValueKind.String => entry.Value.GetString()!,
                JsonValueKind.Number when entry.Value.TryGetInt32(out var whole) => whole,
                JsonValueKind.Number when float.IsFinite(entry.Value.GetSingle()) => entry.Value.GetSingle(),
                _ => throw new JsonException($"\"{entry.Name}\" is neither a number nor a text"),
            };
        }
    }

    private ReadOnlySpan<byte> Text()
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
                        // The point tells 1.0 from the whole number 1.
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
        return buffer.WrittenSpan;
    }

    private string KeepBroken()
    {
        try
        {
            File.Move(_file, _file + ".broken", true);
            return $" The old file is kept as {Path.GetFileName(_file)}.broken.";
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            return "";
        }
    }
}
