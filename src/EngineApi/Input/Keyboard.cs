namespace EngineApi;

/// <summary>
/// What stands on the keys. A <see cref="KeyCode"/> is a place, named by what American keyboards have there: hands find it on any other, too. But
/// people read letters, and look for shortcuts by them.
/// </summary>
public static class Keyboard
{
    private static readonly KeyCode[] s_signs = [.. Enum.GetValues<KeyCode>().Where(HasSign)];

    /// <summary>Tells the small letter on a key, or 0 where it doesn't know.</summary>
    internal static Func<KeyCode, char>? layout { get; set; }

    /// <summary>In capitals; 0 for keys without a letter or sign, like Return.</summary>
    public static char SignOn(KeyCode key) => HasSign(key) ? char.ToUpperInvariant(Sign(key)) : '\0';

    /// <summary>The key with a letter; where none has it, the one at its American place.</summary>
    public static KeyCode With(KeyCode letter)
    {
        if (HasSign(letter) && Sign(letter) != (char)letter)
        {
            foreach (var key in s_signs)
            {
                if (Sign(key) == (char)letter)
                {
                    return key;
                }
            }
        }
        return letter;
    }

    private static char Sign(KeyCode key) => layout?.Invoke(key) is { } sign and not '\0' ? sign : (char)key;

    private static bool HasSign(KeyCode key) => key is > KeyCode.Space and < KeyCode.Delete;
}
