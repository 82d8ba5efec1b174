using System.Globalization;
using System.Runtime.InteropServices;
using System.Text;
using SkiaSharp;

namespace EngineApi;

/// <summary>The fonts that are installed on this system, for characters that the game's own fonts lack.</summary>
internal static partial class SystemFonts
{
    private const string Library = "libfontconfig.so.1";

    /// <summary>Lists the fonts once, on another thread, since that may take a while.</summary>
    private static Task<InstalledFont[]>? s_listTask;
    private static InstalledFont[]? s_fonts;

    private record struct FontSet(int Count, int Capacity, nint Fonts);

    /// <summary>A font with the set of its characters. The file is only opened if it is needed.</summary>
    private sealed record InstalledFont(string File, int Index, nint Charset)
    {
        private readonly Lazy<FontFace?> _face = new(() => SKTypeface.FromFile(File, Index) is { } typeface ? new FontFace(typeface, File, Index) : null);

        public FontFace? Face => _face.Value;
    }

    public static bool isLoading => s_listTask is not null && s_fonts is null;

    /// <summary>Null if no font has the character, or before <see cref="UseInstalledFonts"/>. The first call starts to list the fonts.</summary>
    public static FontFace? Find(int codepoint)
    {
        // These characters differ from font to font.
        if (!Rune.IsValid(codepoint) || Rune.GetUnicodeCategory(new Rune(codepoint)) is UnicodeCategory.PrivateUse or UnicodeCategory.OtherNotAssigned)
        {
            return null;
        }
        s_listTask ??= Task.Run(ListFonts);
        return s_fonts?.FirstOrDefault(font => FcCharSetHasChar(font.Charset, codepoint) != 0 && font.Face?.HasCharacter(codepoint) == true)?.Face;
    }

    /// <summary>Starts to use the list if it is complete. Usually called between two frames, so that all texts change at once.</summary>
    /// <param name="mustWait">Waits for a list that isn't complete.</param>
    public static void UseInstalledFonts(bool mustWait)
    {
        if (isLoading && (mustWait || s_listTask!.IsCompleted))
        {
            s_fonts = s_listTask!.Result;
            GlyphAtlas.Invalidate();
        }
    }

    private static InstalledFont[] ListFonts()
    {
        try
        {
            var searchPattern = FcNameParse(":scalable=true:color=false");
            // The best fonts come first. Fonts that add no characters to the better ones are omitted.
            var sorted = FcFontSort(0, searchPattern, 1, 0, out _);
            FcPatternDestroy(searchPattern);
            var found = sorted == 0 ? default : Marshal.PtrToStructure<FontSet>(sorted);
            var fonts = new List<InstalledFont>();
            for (var i = 0; i < found.Count; i++)
            {
                var font = Marshal.ReadIntPtr(found.Fonts, i * nint.Size);
                if (FcPatternGetString(font, "file", 0, out var file) == 0 && FcPatternGetCharSet(font, "charset", 0, out var characterSet) == 0
                    && FcPatternGetInteger(font, "index", 0, out var index) == 0 && FcPatternGetBool(font, "color", 0, out var isColored) == 0 && isColored == 0)
                {
                    fonts.Add(new InstalledFont(Marshal.PtrToStringUTF8(file)!, index, characterSet));
                }
            }
            return [.. fonts];
        }
        catch (Exception e) when (e is DllNotFoundException or EntryPointNotFoundException)
        {
            return [];
        }
    }

    [LibraryImport(Library, StringMarshalling = StringMarshalling.Utf8)]
    private static partial nint FcNameParse(string name);

    [LibraryImport(Library)]
    private static partial nint FcFontSort(nint config, nint searchPattern, int isTrimmed, nint characterSet, out int result);

    [LibraryImport(Library)]
    private static partial int FcCharSetHasChar(nint characterSet, int codepoint);

    [LibraryImport(Library, StringMarshalling = StringMarshalling.Utf8)]
    private static partial int FcPatternGetString(nint pattern, string property, int number, out nint value);

    [LibraryImport(Library, StringMarshalling = StringMarshalling.Utf8)]
    private static partial int FcPatternGetCharSet(nint pattern, string property, int number, out nint value);

    [LibraryImport(Library, StringMarshalling = StringMarshalling.Utf8)]
    private static partial int FcPatternGetInteger(nint pattern, string property, int number, out int value);

    [LibraryImport(Library, StringMarshalling = StringMarshalling.Utf8)]
    private static partial int FcPatternGetBool(nint pattern, string property, int number, out int value);

    [LibraryImport(Library)]
    private static partial void FcPatternDestroy(nint pattern);
}
