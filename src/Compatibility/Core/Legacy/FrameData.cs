using System.Globalization;

namespace Client.Core.Legacy;

/// <summary>A player's input in one frame, and its text form: names and numbers like <c>left:1,jump:0,</c>, which the methods call JSON.</summary>
public sealed class FrameData
{
    private static readonly string[] s_all = ["no", "fps", "dir", "left", "right", "jump", "atk", "s1", "stand", "revive", "opt"];
    private static readonly string[] s_uploaded = ["dir", "no", .. s_all[3..]];

    private int _unknown;

    public int fps;
    /// <summary>The number of the frame.</summary>
    public int no;
    public int left;
    public int right;
    public int jump;
    public int atk;
    /// <summary>The skill button.</summary>
    public int s1;
    public int stand;
    public int revive;
    /// <summary>A direction; -1 if none was set.</summary>
    public int dir = -1;
    /// <summary>An option; below 0 for none.</summary>
    public int opt;

    public static FrameData Create() => new();

    public static FrameData CreateWithJson(string text)
    {
        var frame = Create();
        frame.setJson(text);
        return frame;
    }

    /// <summary>Reads several records, each of which ends with a plus sign.</summary>
    public static List<FrameData> CreateWithMultiJson(string text) => [.. text.Split('+')[..^1].Select(CreateWithJson)];

    public string toJson() => Write(s_all);

    /// <param name="skip">Whether to leave out the frame's number, and buttons that aren't pressed.</param>
    public string toUploadJson(bool skip) => Write(!skip ? s_uploaded
        : s_uploaded.Where(name => name switch { "dir" => true, "no" => false, "opt" => opt >= 0, _ => Field(name) != 0 }));

    /// <summary>Ignores unknown names, and a last pair without a comma.</summary>
    public bool setJson(string text)
    {
        var name = "";
        foreach (var pair in text.Split(',')[..^1])
        {
            var parts = pair.Split(':');
            // A number alone belongs to the name before it.
            name = parts.Length > 1 ? parts[^2] : name;
            Field(name) = int.Parse(parts[^1], CultureInfo.InvariantCulture);
        }
        return true;
    }

    private string Write(IEnumerable<string> names) =>
        string.Concat(names.Select(name => string.Create(CultureInfo.InvariantCulture, $"{name}:{Field(name)},")));

    private ref int Field(string name)
    {
        switch (name)
        {
            case "fps": return ref fps;
            case "no": return ref no;
            case "left": return ref left;
            case "right": return ref right;
            case "jump": return ref jump;
            case "atk": return ref atk;
            case "s1": return ref s1;
            case "stand": return ref stand;
            case "revive": return ref revive;
            case "dir": return ref dir;
            case "opt": return ref opt;
            default: return ref _unknown;
        }
    }
}
