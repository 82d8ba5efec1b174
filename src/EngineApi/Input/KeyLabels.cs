namespace EngineApi;

/// <summary>
/// What is printed on the keys. A <see cref="KeyCode"/> is the position of a key, named after its character on American keyboards: the keys of the game are at
/// the same position on all keyboards. Shortcuts, however, follow the letters on the keys.
/// </summary>
public static class KeyLabels
{
    private static readonly KeyCode[] s_characterKeys = [.. Enum.GetValues<KeyCode>().Where(HasCharacter)];

    /// <summary>Returns the character on a key, in lower case, or 0 if it is unknown.</summary>
    internal static Func<KeyCode, char>? layout { get; set; }

    /// <summary>The letter or symbol on a key, in upper case; 0 for keys without one, like Return.</summary>
    public static char GetCharacter(KeyCode key) => HasCharacter(key) ? char.ToUpperInvariant(GetLayoutCharacter(key)) : '\0';

    /// <summary>The key with that letter; if none has it, the one at its American position.</summary>
    public static KeyCode FindKeyWithLetter(KeyCode letter)
    {
        if (HasCharacter(letter) && GetLayoutCharacter(letter) != (char)letter)
        {
            foreach (var key in s_characterKeys)
            {
                if (GetLayoutCharacter(key) == (char)letter)
                {
                    return key;
                }
            }
        }
        return letter;
    }

    private static char GetLayoutCharacter(KeyCode key) => layout?.Invoke(key) is { } character and not '\0' ? character : (char)key;

    private static bool HasCharacter(KeyCode key) => key is > KeyCode.Space and < KeyCode.Delete;
}
