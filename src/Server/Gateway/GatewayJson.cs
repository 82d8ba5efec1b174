using System.Text.Encodings.Web;
using System.Text.Json;

namespace Server;

/// <summary>JSON in the scripts' style: names in lower case with underscores.</summary>
internal static class GatewayJson
{
    private static readonly JsonSerializerOptions s_options = new()
    {
        PropertyNamingPolicy = JsonNamingPolicy.SnakeCaseLower,
        Encoder = JavaScriptEncoder.UnsafeRelaxedJsonEscaping,
        DefaultIgnoreCondition = System.Text.Json.Serialization.JsonIgnoreCondition.WhenWritingNull,
        NumberHandling = System.Text.Json.Serialization.JsonNumberHandling.AllowReadingFromString,
        MaxDepth = 16,
    };

    public static string Write(object value) => JsonSerializer.Serialize(value, s_options);

    /// <summary>Null if the text isn't a valid record of this type.</summary>
    public static T? Read<T>(string text) where T : class
    {
        try
        {
            return JsonSerializer.Deserialize<T>(text, s_options);
        }
        catch (JsonException)
        {
            return null;
        }
    }
}
