namespace EngineApi.UI;

/// <summary>Which characters may be typed into text fields of each kind, and how they are changed.</summary>
internal static class InputCharacterFilter
{
    private const string EmailSymbols = "!#$%&'*+-/=?^_`{|}~";

    /// <summary>Returns the character to insert; 0 for none.</summary>
    public static char Apply(InputField.CharacterValidation rule, string text, int index, char typed) => rule switch
    {
        InputField.CharacterValidation.Integer => IsNumberPart(text, index, typed) ? typed : default,
        InputField.CharacterValidation.Decimal => IsNumberPart(text, index, typed) || typed == '.' && !text.Contains('.') && !IsBeforeMinus(text, index)
            ? typed : default,
        InputField.CharacterValidation.Alphanumeric => char.IsAsciiLetterOrDigit(typed) ? typed : default,
        InputField.CharacterValidation.Name => ApplyName(text, index, typed),
        InputField.CharacterValidation.EmailAddress => IsEmailPart(text, index, typed) ? typed : default,
        _ => typed,
    };

    private static bool IsNumberPart(string text, int index, char typed) =>
        char.IsAsciiDigit(typed) && !IsBeforeMinus(text, index) || typed == '-' && index == 0 && !text.StartsWith('-');

    private static bool IsBeforeMinus(string text, int index) => index == 0 && text.StartsWith('-');

    /// <summary>Only the first letter of a word is a capital. Spaces, apostrophes and hyphens can't come first or stand next to each other.</summary>
    private static char ApplyName(string text, int index, char typed)
    {
        var before = index > 0 ? text[index - 1] : ' ';
        if (char.IsLetter(typed))
        {
            return before is ' ' or '\'' or '-' ? char.ToUpperInvariant(typed)
                : char.IsUpper(typed) ? char.ToLowerInvariant(typed)
                : typed;
        }
        var after = index < text.Length ? text[index] : 'x';
        return typed is ' ' or '\'' or '-' && index > 0 && char.IsLetter(before) && after is not (' ' or '\'' or '-') ? typed : default;
    }

    private static bool IsEmailPart(string text, int index, char typed)
    {
        if (char.IsAsciiLetterOrDigit(typed) || EmailSymbols.Contains(typed))
        {
            return true;
        }
        return typed switch
        {
            '@' => !text.Contains('@'),
            '.' => (index == 0 || text[index - 1] != '.') && (index == text.Length || text[index] != '.'),
            _ => false,
        };
    }
}
