using System.Text.RegularExpressions;
using Client.Core;

namespace Client.Bridge;

// Texts, dates, and the checks of what players type. Lengths are counted in UTF-16 units; days and weeks by whole numbers.
public sealed partial class LuaCodeBridge
{
    public static void InitSensitiveWord(string path, string name) => WordFilter.InitLoadWord(path, name);

    /// <summary>Removes the outer spaces and leaves one where there are several. Empty if others would see nothing.</summary>
    public static string ProcessPlayerName(string? name) =>
        PlainText.Clean(name, int.MaxValue).Length == 0 ? "" : WhitespacePattern().Replace(name!.Trim(' '), " ");

    [GeneratedRegex(" {2,}")]
    private static partial Regex WhitespacePattern();
}
