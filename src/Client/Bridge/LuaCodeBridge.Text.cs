using System.Text.RegularExpressions;
using Client.Core;

namespace Client.Bridge;

// Checks of what players type.
public sealed partial class LuaCodeBridge
{
    public static void InitSensitiveWord(string path, string name) => WordFilter.InitLoadWord(path, name);

    /// <summary>Trims the name and collapses runs of spaces. Empty if the name has no visible characters.</summary>
    public static string ProcessPlayerName(string? name) =>
        PlainText.Clean(name, int.MaxValue).Length == 0 ? "" : MultipleSpaces().Replace(name!.Trim(' '), " ");

    [GeneratedRegex(" {2,}")]
    private static partial Regex MultipleSpaces();
}
