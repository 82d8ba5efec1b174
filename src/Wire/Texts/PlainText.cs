using System.Globalization;
using System.Text;

namespace Wire;

/// <summary>A player's name, or another short text that is shown to others. It can't contain markup or control characters.</summary>
public readonly record struct PlainText
{
    public const int MaxLength = 24;

    private readonly string? _text;

    public PlainText(string? text) => _text = Clean(text, MaxLength);

    public string Value => _text ?? "";

    public static implicit operator PlainText(string? text) => new(text);

    public static implicit operator string(PlainText text) => text.Value;

    /// <summary>
    /// Removes control characters and broken surrogates, and shortens the text; empty if nothing in it is visible. Since "&lt;" begins markup on screens, it is
    /// replaced by the full-width sign that looks the same.
    /// </summary>
    public static string Clean(string? text, int maxLength)
    {
        var clean = new StringBuilder();
        var isVisible = false;
        foreach (var rune in (text ?? "").EnumerateRunes())
        {
            if (clean.Length + rune.Utf16SequenceLength > maxLength)
            {
                break;
            }
            if (!Rune.IsControl(rune) && rune != Rune.ReplacementChar)
            {
                clean.Append(rune.Value == '<' ? "＜" : rune.ToString());
                isVisible |= IsVisible(rune);
            }
        }
        return isVisible ? clean.ToString().Trim() : "";
    }

    /// <summary>False for unassigned and formatting characters, accents and blanks, also for four Korean blanks and the empty Braille pattern.</summary>
    private static bool IsVisible(Rune rune) => !Rune.IsWhiteSpace(rune) && rune.Value is not (0x115F or 0x1160 or 0x3164 or 0xFFA0 or 0x2800)
        && Rune.GetUnicodeCategory(rune) is not (UnicodeCategory.Format or UnicodeCategory.NonSpacingMark or UnicodeCategory.OtherNotAssigned);

    public override string ToString() => Value;
}
