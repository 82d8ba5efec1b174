/*
 * Converts between JSON text and object trees that need no JSON classes to read. Parsing copies
 * the document recursively into new lists and dictionaries; writing hands the value to the
 * serializer.
 */
using System.Text.Encodings.Web;
using System.Text.Json;

namespace Client.Community;

/// <summary>JSON as plain lists, dictionaries, texts and numbers. Keys keep their order.</summary>
internal static class PluginJson
{
    private static readonly JsonSerializerOptions s_options = new() { Encoder = JavaScriptEncoder.UnsafeRelaxedJsonEscaping };

    public static string Write(object? value) => JsonSerializer.Serialize(value, s_options);

    /// <summary>Null if the text isn't JSON.</summary>
    public static object? Parse(string? text)
    {
        if (string.IsNullOrEmpty(text))
        {
            return null;
        }
        try
        {
            using var document = JsonDocument.Parse(text);
            // The copy must be complete before the document is disposed, as its elements can't be
            // read afterwards; hence also ToList below.
            return ToPlainValue(document.RootElement);
        }
        catch (JsonException)
        {
            return null;
        }
    }

    private static object? ToPlainValue(JsonElement element)
    {
        switch (element.ValueKind)
        {
            case JsonValueKind.Object:
                var fields = new Dictionary<string, object?>();
                foreach (var field in element.EnumerateObject())
                {
                    // If a name occurs twice, the last value wins: {"a":1,"a":2} gives 2.
                    fields[field.Name] = ToPlainValue(field.Value);
                }
                return fields;
            case JsonValueKind.Array:
                return element.EnumerateArray().Select(ToPlainValue).ToList();
            case JsonValueKind.String:
                return element.GetString();
            case JsonValueKind.Number:
                // The cast to object keeps each number's own type; otherwise all would become
                // double, and 9007199254740993 would end in 2. 1.5 fails both integer tests and
                // becomes a double.
                return element.TryGetInt64(out var whole) ? whole
                    : element.TryGetUInt64(out var large) ? large
                    : (object)element.GetDouble();
            case JsonValueKind.True or JsonValueKind.False:
                return element.GetBoolean();
            default:
                // A JSON null thus looks the same to callers of Parse as invalid text.
                return null;
        }
    }
}
