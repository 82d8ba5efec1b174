using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using Raylib_cs;

namespace EngineApi;

/// <summary>
/// The characters that come in, all of them: an input method brings whole sentences at once, of which the window library would keep 16 letters.
/// </summary>
internal static unsafe class TypedText
{
    private static readonly Queue<int> s_characters = new();
    private static bool s_isAsked;

    /// <summary>0 when there are no more. Only the thread of the window may ask.</summary>
    public static int Take()
    {
        if (!s_isAsked)
        {
            s_isAsked = true;
            delegate* unmanaged[Cdecl]<nint, uint, void> hear = &Hear;
            WindowLibrary.Listen("glfwSetCharCallback", (nint)hear);
        }
        // What came in before, and on other desktops all of it, lies with the library.
        return s_characters.TryDequeue(out var character) ? character : Raylib.GetCharPressed();
    }

    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    private static void Hear(nint window, uint character) => s_characters.Enqueue((int)character);
}
