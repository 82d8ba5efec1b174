using System.Globalization;

namespace Client.Net;

/// <summary>A command as text, like "cmd:5:2.5:abc"; or plain text.</summary>
public sealed class TranslateDataPack
{
    private const string Prefix = "cmd";

    public bool isCustomData { get; private init; }

    /// <summary>The whole text, if it is no command.</summary>
    public string? data { get; private init; }

    public List<string> customs { get; private init; } = [];

    /// <summary>Null for texts of up to three characters.</summary>
    public static TranslateDataPack? Decode(string? msg) =>
        msg is not { Length: > 3 } ? null
        : !msg.StartsWith(Prefix, StringComparison.Ordinal) ? new() { data = msg }
        : new() { isCustomData = true, customs = [.. msg[(Prefix.Length + 1)..].Split(':')] };

    public int GetInt(int index) => int.Parse(customs[index], CultureInfo.InvariantCulture);

    public float GetFloat(int index) => float.Parse(customs[index], CultureInfo.InvariantCulture);

    public string GetString(int index) => customs[index];
}
