namespace Client.Maps;

/// <summary>The records of the map document, as nested types, and the functions that read and write them.</summary>
public static partial class Serializable
{
    public static string ToJson(object record) => MapRecordJson.Write(record);

    /// <summary>Null for an empty text; a <see cref="FormatException"/> describes the error in an invalid one.</summary>
    public static T? ToObject<T>(string? json) where T : class => (T?)MapRecordJson.Read(typeof(T), json);
}
