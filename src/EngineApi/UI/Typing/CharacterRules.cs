/*
 * Decides for each typed character whether a text field accepts it, from the text so far and the
 * insertion place, which runs from 0 to the text's length. Apply picks the check for the field's
 * rule; a rule without a case lets the character through unchanged. The checks hold no state
 * between calls.
 */
namespace EngineApi.UI;

/// <summary>Which characters may be typed into text fields of each kind, and how they are changed.</summary>
internal static class CharacterRules
{
    private const string EmailSigns = "!#$%&'*+-/=?^_`{|}~";

    /// <summary>Returns the character to insert; 0 for none.</summary>
    public static char Apply(InputField.CharacterValidation rule, string text, int place, char typed) => rule switch
    {
        InputField.CharacterValidation.Integer => IsNumberPart(text, place, typed) ? typed : default,
        InputField.CharacterValidation.Decimal => IsNumberPart(text, place, typed) || typed == '.' && !text.Contains('.') && !IsBeforeSign(text, place)
            ? typed : default,
        InputField.CharacterValidation.Alphanumeric => char.IsAsciiLetterOrDigit(typed) ? typed : default,
        InputField.CharacterValidation.Name => ApplyName(text, place, typed),
        InputField.CharacterValidation.EmailAddress => IsEmailPart(text, place, typed) ? typed : default,
        _ => typed,
    };

    /// <summary>
    /// In "-5" a digit is refused at place 0, because it would precede the minus, but accepted at
    /// place 1.
    /// </summary>
    private static bool IsNumberPart(string text, int place, char typed) =>
        char.IsAsciiDigit(typed) && !IsBeforeSign(text, place) || typed == '-' && place == 0 && !text.StartsWith('-');

    private static bool IsBeforeSign(string text, int place) => place == 0 && text.StartsWith('-');

    /// <summary>Words begin with a capital letter; spaces and apostrophes don't follow each other.</summary>
    private static char ApplyName(string text, int place, char typed)
    {
        // The start counts as following a space, so the first letter becomes a capital and a
        // separator is refused there.
        var before = place > 0 ? text[place - 1] : ' ';
        if (char.IsLetter(typed))
        {
            return before is ' ' or '\'' or '-' ? char.ToUpperInvariant(typed) : char.IsUpper(typed) ? char.ToLowerInvariant(typed) : typed;
        }
        // At the end a letter stands in for the missing neighbor, so that a space after "Anna"
        // passes the check below.
        var after = place < text.Length ? text[place] : 'x';
        return typed is ' ' or '\'' or '-' && place > 0 && char.IsLetter(before) && after is not (' ' or '\'' or '-') ? typed : default;
    }

    private static bool IsEmailPart(string text, int place, char typed)
    {
        if (char.IsAsciiLetterOrDigit(typed) || EmailSigns.Contains(typed))
        {
            return true;
        }
        // A dot may come first or last, but not beside another dot.
        return typed switch
        {
            '@' => !text.Contains('@'),
            '.' => (place == 0 || text[place - 1] != '.') && (place == text.Length || text[place] != '.'),
            _ => false,
        };
    }
}
