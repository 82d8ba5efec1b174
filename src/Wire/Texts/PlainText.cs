using System.Globalization;
using System.Text;

namespace Wire;

/// <summary>A name, or another short text of a player, that is shown to others: it can't hold what would do more on a screen than to be read.</summary>
public readonly record struct PlainText
{
    public const int Longest = 24;

    private readonly string? _text;

    public PlainText(string? text) => _text = Clean(text, Longest);

    public string Value => _text ?? "";

    public static implicit operator PlainText(string? text) => new(text);

    public static implicit operator string(PlainText text) => text.Value;

    /// <summary>
    /// Without control characters and half letters, and no longer than it may be; empty when there is nothing to be seen. Screens take "&lt;" for the
    /// begin of a command, so the wide sign of the same look stands in its place.
    /// </summary>
    public static string Clean(string? text, int longest)
    {
        var clean = new StringBuilder();
        var isSeen = false;
        foreach (var rune in (text ?? "").EnumerateRunes())
        {
            if (clean.Length + rune.Utf16SequenceLength > longest)
            {
                break;
            }
            if (!Rune.IsControl(rune) && rune != Rune.ReplacementChar)
            {
                clean.Append(rune.Value == '<' ? "＜" : rune.ToString());
                isSeen |= IsSeen(rune);
            }
        }
        return isSeen ? clean.ToString().Trim() : "";
    }

    /// <summary>Not what only joins or marks others, and no letter that is a gap: two Korean ones, a half one of them, and the empty one of the blind.</summary>
    private static bool IsSeen(Rune rune) => !Rune.IsWhiteSpace(rune) && rune.Value is not (0x115F or 0x1160 or 0x3164 or 0xFFA0 or 0x2800)
        && Rune.GetUnicodeCategory(rune) is not (UnicodeCategory.Format or UnicodeCategory.NonSpacingMark or UnicodeCategory.OtherNotAssigned);

    public override string ToString() => Value;
}
