using System.Globalization;
using System.Runtime.InteropServices;
using System.Text;
using SkiaSharp;

namespace EngineApi;

/// <summary>The fonts that are installed on this machine, for letters that the game brings none for.</summary>
internal static partial class SystemFonts
{
    private const string Library = "libfontconfig.so.1";

    /// <summary>Those that have helped out before: most names keep to one script, and opening a font anew for each letter takes time and memory.</summary>
    private static readonly List<FontFace> s_opened = [];

    /// <summary>Null when no font has the letter, or when the system can't tell.</summary>
    public static FontFace? Find(int codepoint)
    {
        // Asking takes a moment, and these are other signs in each font.
        if (!Rune.IsValid(codepoint) || Rune.GetUnicodeCategory(new Rune(codepoint)) is UnicodeCategory.PrivateUse or UnicodeCategory.OtherNotAssigned)
        {
            return null;
        }
        if (s_opened.Find(face => face.Has(codepoint)) is { } known)
        {
            return known;
        }
        try
        {
            // The system answers with its best guess, which may lack the letter.
            if (Guess(codepoint) is not { } typeface || new FontFace(typeface) is var face && !face.Has(codepoint))
            {
                return null;
            }
            s_opened.Add(face);
            return face;
        }
        catch (Exception e) when (e is DllNotFoundException or EntryPointNotFoundException)
        {
            return null;
        }
    }

    private static SKTypeface? Guess(int codepoint)
    {
        var wanted = FcNameParse($":scalable=true:color=false:charset={codepoint:x}");
        var best = FcFontMatch(0, wanted, out _);
        FcPatternDestroy(wanted);
        if (best == 0)
        {
            return null;
        }
        _ = FcPatternGetInteger(best, "index", 0, out var index);
        var path = FcPatternGetString(best, "file", 0, out var file) == 0 ? Marshal.PtrToStringUTF8(file) : null;
        FcPatternDestroy(best);
        return path is null ? null : SKTypeface.FromFile(path, index);
    }

    [LibraryImport(Library, StringMarshalling = StringMarshalling.Utf8)]
    private static partial nint FcNameParse(string name);

    [LibraryImport(Library)]
    private static partial nint FcFontMatch(nint config, nint wanted, out int result);

    [LibraryImport(Library, StringMarshalling = StringMarshalling.Utf8)]
    private static partial int FcPatternGetString(nint pattern, string property, int number, out nint value);

    [LibraryImport(Library, StringMarshalling = StringMarshalling.Utf8)]
    private static partial int FcPatternGetInteger(nint pattern, string property, int number, out int value);

    [LibraryImport(Library)]
    private static partial void FcPatternDestroy(nint pattern);
}
