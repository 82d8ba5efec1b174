/*
 * Tests measuring, fallback fonts, outlines and character coverage with a real font from the
 * content folder. The constructor sets the content roots before it loads the font, and Dispose
 * resets them because they are static and would outlast the test. Some tests ask the font for
 * finished glyphs, others rasterize a glyph's face directly to look at its coverage.
 */
namespace EngineApi.Tests.Graphics;

public sealed class FontTests : IDisposable
{
    private readonly HeadlessHost _host = new();
    private readonly Font _font;

    public FontTests()
    {
        ContentFiles.SetRoots(ContentFiles.FindBasePath());
        _font = Assets.Load<Font>("fonts/Fredoka-Bold.ttf")!;
    }

    public void Dispose()
    {
        _host.Dispose();
        ContentFiles.SetRoots();
    }

    [Fact]
    public void MeasuresTextOfAnySizeWithoutWindow()
    {
        Assert.True(_font.Measure("WWW", 20) > _font.Measure("iii", 20));
        Assert.Equal(_font.Measure("Crown", 20) * 2, _font.Measure("Crown", 40), 0.01f);
        Assert.InRange(_font.LineHeight(20), 20, 30);
    }

    [Fact]
    public void MissingCharactersUseFallbackFont()
    {
        const int Welcome = '欢';
        // The character is about as wide as the font size, which shows that a real glyph was
        // found.
        Assert.InRange(_font.Advance(Welcome, 20), 15, 25);

        var glyph = _font.GetGlyph(Welcome, 20);
        Assert.InRange(glyph.box.height, 12, 25);
        Assert.True(_font.GetGlyph(Welcome, 20, outline: 2).box.width > glyph.box.width);
        Assert.Null(_font.GetGlyph(' ', 20).texture);
    }

    /// <summary>The contours of the emoji run in different directions.</summary>
    [Theory]
    [InlineData("o")]
    [InlineData("🔊")]
    public void WideOutlineHasNoHoles(string letter)
    {
        // The emoji consists of two UTF-16 units, which have to be joined into one code point.
        var character = _font.GetFontGlyph(char.ConvertToUtf32(letter, 0));
        var (coverage, width, height, _, _) = character.face!.Rasterize(character.glyphIndex, 32, FontStyle.Normal, 4.5f);
        // Looks at the middle row only. A hole would be a run of points below full coverage
        // between two full ones, as in "##..##"; soft points at the outer edges are allowed.
        Assert.DoesNotMatch("#[^#]+#", string.Concat(coverage.Skip(height / 2 * width).Take(width).Select(static point => point == 255 ? '#' : '.')));
    }

    /// <summary>The font draws this stroke slightly slanted. Chinese characters are full of such strokes.</summary>
    [Fact]
    public void OutlineOfSlantedStrokeIsSmooth()
    {
        var character = _font.GetFontGlyph('一');
        var (coverage, width, height, _, _) = character.face!.Rasterize(character.glyphIndex, 32, FontStyle.Normal, 2);
        var edge = coverage.Skip((height - 3) * width + 3).Take(14).ToArray();
        // Distinct and Order leave the row as it is only if each value is greater than the one
        // before, so both a plateau and a step back fail.
        Assert.Equal(edge.Distinct().Order(), edge);
    }

    /// <summary>An update may have brought a new icon font.</summary>
    [Fact]
    public void ClearingCacheReloadsFallbackFonts()
    {
        const int Cog = '⚙';
        // Loads the fallback font before the cache is cleared, so that an old face exists that
        // could wrongly be kept.
        Assert.NotEqual(0, Font.standard.Advance(Cog, 20));
        Assets.ClearCache();
        Assert.Same(Assets.Load<Font>("fonts/Icons.ttf")!.GetFontGlyph(Cog).face, Font.standard.GetFontGlyph(Cog).face);
    }

    [Fact]
    public void FontsCoverNamesInAllWritingSystems()
    {
        const string Names = "Łukasz Őrsi Işık Đặng Дмитрий Ελένη Գոռ გია שלום مريم สมชาย राहुल গৌরব 玥珺祎瑄喆堃 陳學龍們 𠮷野 さくら サクラ 김민준 뷁 ♪☆▽ ツ 😀🥷❤️🇩🇪 👍🏽";
        // Runes are whole code points, so characters outside the basic plane count once and
        // combining marks are checked on their own.
        Assert.DoesNotContain(Names.EnumerateRunes(), letter => !_font.HasCharacter(letter.Value));
    }

    [Fact]
    public void UnknownCharactersBecomeSmileys()
    {
        const int Unassigned = 0x10FFFE;
        Assert.False(_font.HasCharacter(Unassigned));
        Assert.Equal(_font.GetGlyph('☺', 20), _font.GetGlyph(Unassigned, 20));
        Assert.Equal(_font.Advance('☺', 20), _font.Advance(Unassigned, 20));
    }

    /// <summary>
    /// Skin tone, joiner and variation selector must add nothing to the width of the three emojis.
    /// </summary>
    [Fact]
    public void ModifierCharactersHaveNoWidth() => Assert.Equal(_font.Measure("👍👨👧", 20), _font.Measure("👍🏽👨\u200D👧\uFE0F", 20));
}
