using System.Text;

namespace Wire;

/// <summary>
/// The flat text of small records, "key:value,key:value,". It is not JSON: nothing is quoted or nested,
/// and keys and values can hold neither ":" nor ",".
/// </summary>
public static class Json
{
    /// <summary>A value counts once a comma closes it; one without a key belongs to the key before it, at first "0".</summary>
    public static HashTable Decode(string? json)
    {
        var table = new HashTable();
        var key = "0";
        var start = 0;
        for (var i = 0; i < json?.Length; i++)
        {
            if (json[i] == ':')
            {
                key = json[start..i];
            }
            else if (json[i] == ',')
            {
                table.Set(key, json[start..i]);
            }
            else
            {
                continue;
            }
            start = i + 1;
        }
        return table;
    }

    public static string Encode(HashTable table) => Append(new StringBuilder(), table).ToString();

    /// <summary>The records of "{...}{...}", null when there is none.</summary>
    public static List<HashTable>? MultiDecode(string? json)
    {
        var tables = new List<HashTable>();
        var start = 1;
        for (var i = 1; i < json?.Length; i++)
        {
            if (json[i] != '}')
            {
                continue;
            }
            tables.Add(Decode(json[Math.Min(start, i)..i]));
            start = i + 2;
        }
        return tables.Count == 0 ? null : tables;
    }

    public static string MultiEncode(IEnumerable<HashTable> list)
    {
        var text = new StringBuilder();
        foreach (var table in list)
        {
            Append(text.Append('{'), table).Append('}');
        }
        return text.ToString();
    }

    private static StringBuilder Append(StringBuilder text, HashTable table)
    {
        foreach (var (key, value) in table.GetHashtable())
        {
            text.Append(key).Append(':').Append(value).Append(',');
        }
        return text;
    }
}
