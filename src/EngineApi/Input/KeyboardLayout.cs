using System.Runtime.InteropServices;
using System.Text;
using Raylib_cs;

namespace EngineApi;

/// <summary>The letters on the keys of the desktop's keyboard, in its present layout.</summary>
internal static unsafe class KeyboardLayout
{
    private static readonly delegate* unmanaged[Cdecl]<KeyboardKey, int, byte*> s_getKeyName =
        (delegate* unmanaged[Cdecl]<KeyboardKey, int, byte*>)WindowLibrarySymbols.FindFunction("glfwGetKeyName");

    /// <summary>The lower-case letter or symbol on a key; 0 for digits and unknown keys. Only for the window's thread.</summary>
    public static char GetCharacter(KeyCode key)
    {
        // French keyboards need Shift for digits, but players still call the keys by them.
        if (s_getKeyName == null || key is >= KeyCode.Alpha0 and <= KeyCode.Alpha9)
        {
            return '\0';
        }
        // The library numbers its keys by upper-case letters.
        var name = s_getKeyName((KeyboardKey)char.ToUpperInvariant((char)key), 0);
        return name != null && Rune.DecodeFromUtf8(MemoryMarshal.CreateReadOnlySpanFromNullTerminated(name), out var character, out _) == 0 && character.IsBmp
            ? (char)character.Value : '\0';
    }
}
