using System.Runtime.InteropServices;
using System.Text;
using Raylib_cs;

namespace EngineApi;

/// <summary>What the desktop's keyboard has on its keys, in the language that is chosen now.</summary>
internal static unsafe class WindowLayout
{
    private static readonly delegate* unmanaged[Cdecl]<KeyboardKey, int, byte*> s_name =
        (delegate* unmanaged[Cdecl]<KeyboardKey, int, byte*>)WindowLibrary.Find("glfwGetKeyName");

    /// <summary>The small letter or sign on a key; 0 where nobody knows. Only the thread of the window may ask.</summary>
    public static char SignOn(KeyCode key)
    {
        // French digits are typed with Shift, and still what one calls the key.
        if (s_name == null || key is >= KeyCode.Alpha0 and <= KeyCode.Alpha9)
        {
            return '\0';
        }
        // The library numbers its keys by capitals.
        var name = s_name((KeyboardKey)char.ToUpperInvariant((char)key), 0);
        return name != null && Rune.DecodeFromUtf8(MemoryMarshal.CreateReadOnlySpanFromNullTerminated(name), out var sign, out _) == 0 && sign.IsBmp ? (char)sign.Value : '\0';
    }
}
