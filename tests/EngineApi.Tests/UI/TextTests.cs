/*
 * Checks how text is broken into lines, measured, styled, shaped, ordered and aligned. Each test
 * sets properties of one label, lets a step lay it out, and reads lines, characters or placed
 * glyphs from the label's cachedTextGenerator. Indices of lines and characters refer to the text
 * as it was set, whereas placed glyphs leave out spaces and recognized tags and stand in visual
 * order. Expected widths mostly come from the font itself, through Measure.
 */
using EngineApi.UI;

namespace EngineApi.Tests.UI;

public sealed class TextTests : IDisposable
{
    private readonly UITestScreen _screen = new("""
        object Label
          size: 300 200
          + Text
            fontSize: 20
        """);

    private Text label => _screen.Get<Text>("Label");

    public void Dispose() => _screen.Dispose();

    /// <summary>
    /// Lays out the text and cuts it at the starts of its lines; the length of the text serves as
    /// the end of the last one. Starts 0 and 8 in a text of 13 give [0..8] and [8..13]. Spaces and
    /// line breaks stay at the end of their line, and a final line break leaves an empty line.
    /// </summary>
    private string[] Lines()
    {
        _screen.Step();
        var starts = label.cachedTextGenerator.lines.Select(line => line.startCharIdx).Append(label.text.Length).ToArray();
        return [.. starts[..^1].Select((start, i) => label.text[start..starts[i + 1]])];
    }

    [Theory]
    [InlineData("one two three", 85, new[] { "one two ", "three" })]
    [InlineData("one\n\ntwo\n", 300, new[] { "one\n", "\n", "two\n", "" })]
    [InlineData("Incomprehensibilities", 100, new[] { "Incompreh", "ensibilities" })]
    [InlineData("你好，世界。再见！", 60, new[] { "你好，", "世界。", "再见！" })]
    [InlineData("你好吗，世界", 60, new[] { "你好", "吗，世", "界" })]
    [InlineData("ยินดีต้อนรับทุกคน", 120, new[] { "ยินดีต้อนรับ", "ทุกคน" })]
    public void WrapsBetweenWordsAndBetweenChineseCharacters(string text, float width, string[] expected)
    {
        // At font size 20, a width of 60 holds three Chinese characters. A comma must not begin a
        // line, so the character before it moves down with it. A word that is too long is split,
        // and Thai is split between words although it has no spaces.
        label.rectTransform.sizeDelta = new Vector2(width, 300);
        label.text = text;

        Assert.Equal(expected, Lines());
    }

    [Fact]
    public void FitsIntoMeasuredSize()
    {
        foreach (var text in (string[])["Play now!", "Wj", "一二三", "a <size=40>b</size>\nlong last line"])
        {
            label.text = text;
            // The width has to be set first, because the preferred height depends on how the text
            // wraps at the current width.
            label.rectTransform.sizeDelta = new Vector2(label.preferredWidth, 0);
            label.rectTransform.sizeDelta = new Vector2(label.preferredWidth, label.preferredHeight);

            // The box is exactly as wide as the text, so the smallest rounding error would wrap a
            // line and raise the count.
            Assert.Equal(text.Split('\n').Length, Lines().Length);
            Assert.Equal(label.rectTransform.rect.size, label.cachedTextGenerator.rectExtents.size);
        }
        Assert.Equal(label.font!.Measure("Wj", 20), new TextGenerator().GetPreferredWidth("Wj", label.GetGenerationSettings(Vector2.zero)), 0.001f);
    }

    /// <summary>
    /// Spaces are missing in the shown text, as they have no glyphs. Tags that are unknown or never
    /// closed stay visible, and so does a closing tag that doesn't match the innermost open one.
    /// </summary>
    [Theory]
    [InlineData("<color=#FF0000>re</color>d", "red", 0, 0xFF0000)]
    [InlineData("a <b>b</b> < c", "ab<c", 1, 0xFFFFFF)]
    [InlineData("<color=red>never closed", "<color=red>neverclosed", 0, 0xFFFFFF)]
    [InlineData("<i>x<color=#00FF0080>y</color></i>", "xy", 1, 0x00FF00)]
    [InlineData("<b><i>wrong</b></i>", "wrong</b>", 0, 0xFFFFFF)]
    [InlineData("<wide>open</wide>", "<wide>open</wide>", 0, 0xFFFFFF)]
    // The color is that of the visible character at letterIndex.
    public void TagsSetStyleOfEnclosedText(string text, string shown, int letterIndex, int color)
    {
        label.text = text;
        _screen.Step();
        var placed = label.cachedTextGenerator.placedGlyphs;

        Assert.Equal(shown.Select(letter => label.font!.GetFontGlyph(letter)), placed.ToArray().Select(item => item.fontGlyph));
        // Packs the color as 0xRRGGBB. Alpha is left out, so 00FF0080 compares equal to 0x00FF00.
        Assert.Equal(color, placed[letterIndex].color.r << 16 | placed[letterIndex].color.g << 8 | placed[letterIndex].color.b);

        label.supportRichText = false;
        _screen.Step();
        // Without rich text, tags are ordinary characters, so everything except spaces gets a
        // glyph.
        Assert.Equal(text.Count(character => character != ' '), label.cachedTextGenerator.placedGlyphs.Length);
    }

    [Fact]
    public void ArabicAndIndicLettersAreShaped()
    {
        label.text = "कि مم";
        _screen.Step();
        var shapes = label.cachedTextGenerator.placedGlyphs.ToArray().Select(item => item.fontGlyph.glyphIndex).ToArray();

        // The vowel sign stands before its letter.
        Assert.Equal(label.font!.GetFontGlyph('क').glyphIndex, shapes[1]);
        // The space has no glyph, so 2 and 3 are the two Arabic letters. Joined, they differ from
        // each other and from the letter standing alone.
        Assert.Distinct([label.font!.GetFontGlyph('م').glyphIndex, shapes[2], shapes[3]]);
        // Character 2 is the space, whose position shows how far the syllable before it has moved
        // the cursor.
        Assert.Equal(label.cachedTextGenerator.characters[2].cursorPos.x, label.cachedTextGenerator.characters[0].cursorPos.x + label.font!.Measure("कि", 20), 0.01f);
    }

    /// <summary>Between two scenes, fonts without references may be removed.</summary>
    [Fact]
    public void ShapingWorksAfterSceneChange()
    {
        foreach (var text in (string[])["क", "कि"])
        {
            label.text = text;
            _screen.Step();
            // The second text is shaped after an unload, and its letter and vowel sign must still
            // come from one and the same font face.
            Assets.UnloadUnused();
        }
        Assert.Single(label.cachedTextGenerator.placedGlyphs.ToArray().Select(static placed => placed.fontGlyph.face).Distinct());
    }

    /// <summary>Without a limit for marks, a name could cover the whole screen.</summary>
    [Theory]
    [InlineData("\u0F00", "\u0FAC")]
    [InlineData("\u0628", "\uFC61")]
    [InlineData("\u0800", "\u0821")]
    public void StackedMarksStayNearLetter(string letter, string mark)
    {
        label.text = letter + string.Concat(Enumerable.Repeat(mark, 20));
        _screen.Step();
        // If each of the 20 marks were moved by more than 0.1 beyond the one before, the last
        // would exceed this limit of 2.
        Assert.All(label.cachedTextGenerator.placedGlyphs.ToArray(), static placed => Assert.InRange(placed.fontGlyph.shift.magnitude, 0, 2));
    }

    [Theory]
    [InlineData("Tom & Zoë!", "Tom & Zoë!")]
    [InlineData("מי בא?", "?אב ימ")]
    [InlineData("עם Tom (12.5) 😀 טוב!", "!בוט 😀 Tom (12.5) םע")]
    [InlineData("Tom: מי בא? Me!", "Tom: אב ימ? Me!")]
    // Names within one of the game's own sentences are isolated.
    [InlineData("\u2068אבא\u2069 ✊ \u2068דוד\u2069 7", "אבא ✊ דוד 7")]
    public void FirstWordSetsTextDirection(string text, string visualOrder)
    {
        label.text = text;
        _screen.Step();
        var characters = label.cachedTextGenerator.characters;
        // Sorts the characters by their left edge. Those written from right to left have a
        // negative width and their cursor at the right edge: a cursor at 50 and a width of -10
        // give 40.
        var inOrder = Enumerable.Range(0, text.Length).OrderBy(i => characters[i].cursorPos.x + Math.Min(0, characters[i].charWidth));

        // ASCII characters and letters are compared separately, which leaves out emoji and the
        // invisible isolation marks.
        Assert.Equal(visualOrder.Where(char.IsAscii), inOrder.Select(i => text[i]).Where(char.IsAscii));
        Assert.Equal(visualOrder.Where(char.IsLetter), inOrder.Select(i => text[i]).Where(char.IsLetter));
    }

    /// <summary>The time for each of these texts once grew with the square of its length, to minutes.</summary>
    [Fact]
    public void VeryLongTextsAreLaidOut()
    {
        const int Many = 300_000;
        label.supportRichText = true;
        // None of these tags is ever closed. If each of 300,000 openings were searched for its end
        // through the rest of the text, the work would grow with the square of the length.
        foreach (var part in (string[])["x\n", "<b>", "<color=", "<"])
        {
            label.text = string.Concat(Enumerable.Repeat(part, Many));
            _screen.Step();
            // The box is 200 high and the font size 20, so lines beyond the box must be dropped
            // rather than counted.
            Assert.InRange(label.cachedTextGenerator.lineCount, 1, 10);
        }
    }

    [Fact]
    public void BestFitAndTruncationFitTextIntoBox()
    {
        label.resizeTextForBestFit = true;
        label.text = "Short";
        _screen.Step();
        // The large box would allow more, so 40 is the upper limit of the best fit, not a result
        // of the space.
        Assert.Equal(40, label.cachedTextGenerator.fontSizeUsedForBestFit);

        label.rectTransform.sizeDelta = new Vector2(60, 30);
        _screen.Step();
        var size = label.cachedTextGenerator.fontSizeUsedForBestFit;
        // The upper bound shows that the word fits, the lower one that the size was not reduced
        // more than necessary.
        Assert.InRange(label.font!.Measure("Short", size), 50, 60);

        label.resizeTextForBestFit = false;
        label.rectTransform.sizeDelta = new Vector2(300, 50);
        label.text = "1\n2\n3\n4";
        // Two lines of size 20 fit into a height of 50, a third doesn't. Once overflow is allowed,
        // all four are kept.
        Assert.Equal(2, Lines().Length);
        label.verticalOverflow = VerticalWrapMode.Overflow;
        Assert.Equal(4, Lines().Length);
    }

    [Theory]
    [InlineData(TextAnchor.UpperLeft, -150, 100)]
    [InlineData(TextAnchor.MiddleCenter, 0, 0)]
    [InlineData(TextAnchor.LowerRight, 150, -100)]
    public void TextIsAlignedToAnchor(TextAnchor anchor, float x, float y)
    {
        label.alignment = anchor;
        label.text = "Here";
        _screen.Step();
        var area = label.cachedTextGenerator.rectExtents;

        // Picks the point of the text area that belongs to the anchor, such as its right end and
        // lower edge for LowerRight. It has to meet the same point of the box, which reaches from
        // -150 to 150 and from -100 to 100.
        var point = area.min + Vector2.Scale(area.size, Text.GetTextAnchorPivot(anchor));

        Assert.Equal(new Vector2(x, y), new Vector2(MathF.Round(point.x, 3), MathF.Round(point.y, 3)));
    }

    [Theory]
    [InlineData("出发！")]
    [InlineData("▶ Play")]
    public void VisiblePartOfCenteredLineIsCentered(string text)
    {
        // Glyphs are drawn this large to find the edges of their visible part precisely; size /
        // Size then scales the edges down to the text.
        const int Size = 1000;
        label.alignment = TextAnchor.MiddleCenter;
        label.text = text;
        _screen.Step();
        var glyphs = label.cachedTextGenerator.placedGlyphs;

        var (first, last) = (glyphs[0], glyphs[^1]);
        var left = first.fontGlyph.face!.Rasterize(first.fontGlyph.glyphIndex, Size, FontStyle.Normal, 0).Left;
        var (_, width, _, from, _) = last.fontGlyph.face!.Rasterize(last.fontGlyph.glyphIndex, Size, FontStyle.Normal, 0);

        // Adds the left edge of the first glyph and the right edge of the last one. Around a
        // center of 0 they cancel out, and a sum of 0.3 means 0.15 off center.
        Assert.Equal(0, first.position.x + left * first.size / Size + last.position.x + (from + width) * last.size / Size, 0.3f);
    }

    [Fact]
    public void MonospacedDigitsKeepOtherCharactersInPlace()
    {
        label.alignment = TextAnchor.MiddleCenter;
        label.evenDigits = true;
        label.text = "0:20";
        _screen.Step();
        var before = label.cachedTextGenerator.characters[2];

        label.text = "0:21";
        _screen.Step();

        // Character 2 is the digit before the one that changes. In a centered line, a narrower 1
        // would shift everything before it, so the equal position shows that both digits take the
        // same width.
        Assert.Equal(before, label.cachedTextGenerator.characters[2]);
    }
}
