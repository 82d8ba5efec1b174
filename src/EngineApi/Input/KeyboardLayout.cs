using System.Text;

namespace EngineApi;

/// <summary>The letters on the keys of the desktop's keyboard, in its present layout.</summary>
internal static class KeyboardLayout
{
    /// <summary>The lower-case letter or symbol on a key; 0 for digits and unknown keys. Only for the window's thread.</summary>
    public static char GetCharacter(KeyCode key) =>
        // French keyboards need Shift for digits, but players still call the keys by them.
        key is < KeyCode.Alpha0 or > KeyCode.Alpha9
        && Rune.TryCreate(Sdl.SDL_GetKeyFromScancode(WindowKeys.FindScancode(key)), out var character) && character.IsBmp ? (char)character.Value : '\0';
}
