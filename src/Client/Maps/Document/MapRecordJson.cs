/*
 * Converts map records to JSON and back by reflection, so a public field added to a record becomes
 * part of the format without a change here. Write and Read are the two entrances; each dispatches
 * on a value's type through WriteValue or ReadValue, which call themselves again for the contents
 * of records and lists. Members that a record type doesn't declare are kept as raw JSON in
 * UnknownMembers when reading and pasted back when writing. KeepUnknownMembers carries them over
 * when a record is replaced by a newly made one. The only shared state is the cache of fields by
 * type.
 */
using System.Collections;
using System.Collections.Concurrent;
using System.Globalization;
using System.Reflection;
using System.Text;
using System.Text.Json;

namespace Client.Maps;

/// <summary>
/// The records of the map document (<see cref="Serializable"/>) as JSON texts: every field, in the order of its declaration, without whitespace, numbers
/// with up to three decimals. The editor changes such texts by replacing parts of them, so the format must not vary. Texts come from untrusted sources:
/// their size and depth are limited.
/// </summary>
internal static class MapRecordJson
{
    /// <summary>
    /// In characters, not bytes: 4 &lt;&lt; 20 is 4,194,304.
    /// </summary>
    public const int MaxTextLength = 4 << 20;
    /// <summary>
    /// Also bounds how deeply the reading methods can recurse, since the parser refuses deeper
    /// texts before they start.
    /// </summary>
    public const int MaxDepth = 16;
    /// <summary>
    /// Applies to each list by itself, not to their sum.
    /// </summary>
    public const int MaxListLength = 4096;

    private static readonly ConcurrentDictionary<Type, FieldInfo[]> s_fields = new();

    /// <summary>
    /// A null record gives the text "null". A float that isn't finite, anywhere within the record,
    /// throws a FormatException.
    /// </summary>
    public static string Write(object? record)
    {
        var text = new StringBuilder(1024);
        WriteValue(text, record);
        return text.ToString();
    }

    /// <summary>Null for an empty text. Throws a <see cref="FormatException"/> if the text doesn't fit the record.</summary>
    public static object? Read(Type type, string? text)
    {
        if (string.IsNullOrEmpty(text))
        {
            return null;
        }
        if (text.Length > MaxTextLength)
        {
            throw new FormatException($"The document is too long: {text.Length} characters.");
        }
        try
        {
            // The document is disposed on return, so records must hold only strings and numbers
            // taken from it, not its elements.
            using var document = JsonDocument.Parse(text, new JsonDocumentOptions { MaxDepth = MaxDepth });
            return ReadValue(type, document.RootElement, "document");
        }
        catch (Exception e) when (e is JsonException or InvalidOperationException)
        {
            throw new FormatException($"The document is damaged: {e.Message}", e);
        }
    }

    /// <summary>Gives a record the unknown members of the one that it replaces, and likewise the records within both.</summary>
    public static void KeepUnknownMembers(object? before, object? after)
    {
        if (before is IList list)
        {
            // Items are paired by position, so both lists must have the same order. Zip stops at
            // the end of the shorter one; items beyond it keep what they have.
            foreach (var (old, item) in list.Cast<object>().Zip(((IList)after!).Cast<object>()))
            {
                KeepUnknownMembers(old, item);
            }
        }
        else if (before is Serializable.Record source && after is Serializable.Record record)
        {
            record.UnknownMembers = source.UnknownMembers;
            // Both records must have the same type, since the fields of one are read from the
            // other. Value types can't hold records here and are skipped; strings come along but
            // match neither branch.
            foreach (var field in GetFields(record.GetType()).Where(static field => !field.FieldType.IsValueType))
            {
                KeepUnknownMembers(field.GetValue(source), field.GetValue(record));
            }
        }
    }

    /// <summary>
    /// Reflection promises no order, so the fields are sorted by metadata token, which follows the
    /// declaration. Constants such as MapLayer.Ground are static and properties aren't fields, so
    /// neither gets into the text.
    /// </summary>
    private static FieldInfo[] GetFields(Type type) => s_fields.GetOrAdd(type, static type =>
        [.. type.GetFields(BindingFlags.Instance | BindingFlags.Public).OrderBy(field => field.MetadataToken)]);

    private static void WriteValue(StringBuilder text, object? value)
    {
        // The order of cases matters: float must come before the general number case to be
        // rounded, and string before IEnumerable, or it would be written as a list of characters.
        switch (value)
        {
            case null:
                text.Append("null");
                break;
            case bool truth:
                text.Append(truth ? "true" : "false");
                break;
            case float number:
                text.Append(FormatNumber(number));
                break;
            case string textValue:
                WriteText(text, textValue);
                break;
            case IFormattable number when value.GetType().IsPrimitive:
                text.Append(number.ToString(null, CultureInfo.InvariantCulture));
                break;
            case IEnumerable list:
                WriteList(text, list);
                break;
            default:
                WriteRecord(text, value);
                break;
        }
    }

    private static void WriteRecord(StringBuilder text, object record)
    {
        // The separator doubles as the opening brace. If it is still '{' at the end, nothing was
        // written, and both braces are due.
        var separator = '{';
        foreach (var field in GetFields(record.GetType()))
        {
            text.Append(separator).Append('"').Append(field.Name).Append("\":");
            WriteValue(text, field.GetValue(record));
            separator = ',';
        }
        if (record is Serializable.Record { UnknownMembers: { Length: > 0 } unknownMembers })
        {
            text.Append(separator).Append(unknownMembers);
            separator = ',';
        }
        text.Append(separator == '{' ? "{}" : "}");
    }

    private static void WriteList(StringBuilder text, IEnumerable list)
    {
        text.Append('[');
        var first = true;
        foreach (var item in list)
        {
            if (!first)
            {
                text.Append(',');
            }
            first = false;
            WriteValue(text, item);
        }
        text.Append(']');
    }

    /// <summary>Rounds to three decimals, exact halves toward zero.</summary>
    internal static string FormatNumber(float value)
    {
        if (!float.IsFinite(value))
        {
            throw new FormatException("Numbers in a map must be finite.");
        }
        var thousandths = (double)value * 1000;
        // 0.0625 gives 62.5 thousandths, then Ceiling(62.0), so 0.062; 0.0626 gives Ceiling(62.1),
        // so 0.063. Negative values mirror this. Zero itself becomes Ceiling(-0.5), which is
        // negative zero.
        var rounded = (value >= 0 ? Math.Ceiling(thousandths - 0.5) : Math.Floor(thousandths + 0.5)) / 1000;
        // Adding 0 turns negative zero into zero.
        return (rounded + 0d).ToString("G15", CultureInfo.InvariantCulture);
    }

    private static void WriteText(StringBuilder text, string textValue)
    {
        text.Append('"');
        for (var i = 0; i < textValue.Length; i++)
        {
            var character = textValue[i];
            // Half a character (a name cut in the middle of an emoji) would make the whole document unreadable.
            if (char.IsSurrogate(character) && !(char.IsHighSurrogate(character)
                ? i + 1 < textValue.Length && char.IsLowSurrogate(textValue[i + 1])
                : i > 0 && char.IsHighSurrogate(textValue[i - 1])))
            {
                character = '\uFFFD';
            }
            switch (character)
            {
                case '"' or '\\':
                    text.Append('\\').Append(character);
                    break;
                case '\n':
                    text.Append("\\n");
                    break;
                case '\r':
                    text.Append("\\r");
                    break;
                case '\t':
                    text.Append("\\t");
                    break;
                case '\f':
                    text.Append("\\f");
                    break;
                case '\b':
                    text.Append("\\b");
                    break;
                case < ' ' or > '~':
                    text.Append("\\u").Append(((int)character).ToString("X4", CultureInfo.InvariantCulture));
                    break;
                default:
                    text.Append(character);
                    break;
            }
        }
        text.Append('"');
    }

    private static object ReadValue(Type type, JsonElement value, string fieldName)
    {
        // "or" joins the two patterns, so the type test holds for both True and False.
        if (type == typeof(bool) && value.ValueKind is JsonValueKind.True or JsonValueKind.False)
        {
            return value.GetBoolean();
        }
        if (type == typeof(string) && value.ValueKind == JsonValueKind.String)
        {
            return value.GetString()!;
        }
        if (type.IsPrimitive && value.ValueKind == JsonValueKind.Number)
        {
            return ReadNumber(type, value, fieldName);
        }
        if (type.IsGenericType && value.ValueKind == JsonValueKind.Array)
        {
            return ReadList(type, value, fieldName);
        }
        if (type.IsClass && type != typeof(string) && !type.IsGenericType && value.ValueKind == JsonValueKind.Object)
        {
            return ReadRecord(type, value);
        }
        throw CreateFormatException(value, fieldName);
    }

    private static object ReadRecord(Type type, JsonElement value)
    {
        // The constructor sets the defaults that missing members keep, so a record type needs one
        // without parameters.
        var record = Activator.CreateInstance(type)!;
        var (fields, knownCount) = (GetFields(type), 0);
        foreach (var field in fields)
        {
            if (!value.TryGetProperty(field.Name, out var member))
            {
                continue;
            }
            // Counted before the test for null, so that a known member that is null isn't taken
            // for an unknown one.
            knownCount++;
            // Of repeated names the last one counts. A null counts as a missing member, which keeps its default, so that lists and points are never null.
            if (member.ValueKind != JsonValueKind.Null)
            {
                field.SetValue(record, ReadValue(field.FieldType, member, field.Name));
            }
        }
        // The count is a cheap first test. Repeated known names also raise it, but then the filter
        // finds nothing and the result is empty. For {"version":"1.1","x":1} the counts are 2 and
        // 1, and "x":1 is kept, in the very form that WriteRecord appends.
        if (record is Serializable.Record part && value.GetPropertyCount() > knownCount)
        {
            part.UnknownMembers = string.Join(',', value.EnumerateObject()
                .Where(member => member.Name is var name && !Array.Exists(fields, field => field.Name == name)));
        }
        return record;
    }

    private static object ReadList(Type type, JsonElement value, string fieldName)
    {
        if (value.GetArrayLength() > MaxListLength)
        {
            throw new FormatException($"{fieldName}: too many entries ({value.GetArrayLength()})");
        }
        var list = (IList)Activator.CreateInstance(type)!;
        var itemType = type.GetGenericArguments()[0];
        foreach (var item in value.EnumerateArray())
        {
            // Items are reported under the name of the list. A null item is an error here, unlike
            // a null member of a record.
            list.Add(ReadValue(itemType, item, fieldName));
        }
        return list;
    }

    private static object ReadNumber(Type type, JsonElement value, string fieldName)
    {
        // The boxed result must have exactly the field's type. A number too large for a float may
        // be read as infinity, hence the second test.
        if (type == typeof(float) && value.TryGetSingle(out var number) && float.IsFinite(number))
        {
            return number;
        }
        // Fails for fractions and for values out of range, which then end in the exception below.
        if (type == typeof(int) && value.TryGetInt32(out var integer))
        {
            return integer;
        }
        if (type == typeof(ulong))
        {
            if (value.TryGetUInt64(out var id))
            {
                return id;
            }
            // Player ids are signed; some writers keep the sign.
            if (value.TryGetInt64(out var signed))
            {
                // Keeps the bits: -1 becomes 18446744073709551615, and is written that way
                // afterwards.
                return unchecked((ulong)signed);
            }
        }
        throw CreateFormatException(value, fieldName);
    }

    private static FormatException CreateFormatException(JsonElement value, string fieldName)
    {
        var text = value.GetRawText();
        // Quotes at most 40 characters, since the value may be a whole list or record.
        return new FormatException($"{fieldName}: invalid value {(text.Length > 40 ? text[..40] + "..." : text)}");
    }
}
