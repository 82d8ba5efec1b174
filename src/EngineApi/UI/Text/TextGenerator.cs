using System.Runtime.InteropServices;
using EngineApi.UI;

namespace EngineApi;

/// <summary>The caret position of a character, at the top of its line, and its advance width: below 0 where text runs to the left.</summary>
public readonly record struct UICharInfo(Vector2 cursorPos, float charWidth);

/// <summary>A line of the layout.</summary>
public readonly record struct UILineInfo(int startCharIdx, float topY, float height);

/// <summary>Lays out a text and keeps the result until the text or its settings change.</summary>
public sealed class TextGenerator
{
    /// <summary>The largest size for best fit.</summary>
    private const int MaxFontSize = 1000;

    private readonly RichTextParser _parser = new();
    private readonly List<StyledGlyph> _glyphs = [];
    private readonly List<TextLine> _textLines = [];
    private readonly List<UILineInfo> _lines = [];
    private readonly List<UICharInfo> _characters = [];
    private readonly List<PlacedGlyph> _placedGlyphs = [];
    private string? _text;
    private TextGenerationSettings _settings;
    private int _atlasVersion;

    /// <summary>A glyph with its position on the baseline.</summary>
    internal readonly record struct PlacedGlyph(FontGlyph fontGlyph, Vector2 position, float size, FontStyle style, Color32 color);

    /// <summary>One for each UTF-16 unit of the text and one for its end.</summary>
    public IReadOnlyList<UICharInfo> characters => _characters;

    public IReadOnlyList<UILineInfo> lines => _lines;

    public int characterCount => _characters.Count;

    public int lineCount => _lines.Count;

    /// <summary>The number of characters in lines that are shown.</summary>
    public int characterCountVisible { get; private set; }

    public int fontSizeUsedForBestFit { get; private set; }

    /// <summary>The area that the lines cover, not the one that was available.</summary>
    public Rect rectExtents { get; private set; }

    /// <summary>Whether the text is read from right to left.</summary>
    internal bool startsAtRight { get; private set; }

    internal ReadOnlySpan<PlacedGlyph> placedGlyphs => CollectionsMarshal.AsSpan(_placedGlyphs);

    public void Invalidate() => _text = null;

    /// <summary>Lays the text out. False when there is no font.</summary>
    public bool Populate(string? text, TextGenerationSettings settings)
    {
        text ??= "";
        if (settings.font == null)
        {
            return false;
        }
        if (text == _text && settings == _settings && _atlasVersion == Font.atlasVersion)
        {
            return true;
        }
        (_text, _settings, _atlasVersion) = (text, settings, Font.atlasVersion);
        _parser.Parse(text, settings, _glyphs);
        var size = settings.resizeTextForBestFit ? FindBestSize(settings) : settings.fontSize;
        fontSizeUsedForBestFit = (int)size;
        LineBreaker.BreakLines(_glyphs, size, GetMaxWidth(settings), _textLines);
        LayOutLines(text, settings, size);
        return true;
    }

    /// <summary>The width if no line is wrapped.</summary>
    public float GetPreferredWidth(string? text, TextGenerationSettings settings)
    {
        settings.horizontalOverflow = HorizontalWrapMode.Overflow;
        return Measure(text, settings).x;
    }

    /// <summary>The height at the width in the settings.</summary>
    public float GetPreferredHeight(string? text, TextGenerationSettings settings) => Measure(text, settings).y;

    private Vector2 Measure(string? text, TextGenerationSettings settings)
    {
        settings.verticalOverflow = VerticalWrapMode.Overflow;
        settings.resizeTextForBestFit = false;
        return Populate(text, settings) ? rectExtents.size : Vector2.zero;
    }

    private static float GetMaxWidth(in TextGenerationSettings settings) =>
        settings.horizontalOverflow == HorizontalWrapMode.Wrap ? settings.generationExtents.x : float.PositiveInfinity;

    private float FindBestSize(in TextGenerationSettings settings)
    {
        var (low, high) = (Math.Clamp(settings.resizeTextMinSize, 1, MaxFontSize), Math.Clamp(settings.resizeTextMaxSize, 1, MaxFontSize));
        while (low < high)
        {
            var size = (low + high + 1) / 2;
            (low, high) = FitsAtSize(settings, size) ? (size, high) : (low, size - 1);
        }
        return low;
    }

    private bool FitsAtSize(in TextGenerationSettings settings, float size)
    {
        LineBreaker.BreakLines(_glyphs, size, GetMaxWidth(settings), _textLines);
        if (GetHeight(settings) > settings.generationExtents.y + 0.01f)
        {
            return false;
        }
        for (var i = 0; i < _textLines.Count; i++)
        {
            // A text doesn't fit either if a word has to be broken.
            if (_textLines[i].width > settings.generationExtents.x + 0.01f || i > 0 && IsInsideWord(_textLines[i].start))
            {
                return false;
            }
        }
        return true;
    }

    private bool IsInsideWord(int glyph) =>
        glyph < _glyphs.Count && char.IsAsciiLetterOrDigit((char)_glyphs[glyph].codepoint) && char.IsAsciiLetterOrDigit((char)_glyphs[glyph - 1].codepoint);

    private float GetHeight(in TextGenerationSettings settings)
    {
        var height = 0f;
        for (var i = 0; i < _textLines.Count; i++)
        {
            height += settings.font.LineHeight(_textLines[i].size) * (i < _textLines.Count - 1 ? settings.lineSpacing : 1);
        }
        return height;
    }

    private void LayOutLines(string text, in TextGenerationSettings settings, float size)
    {
        _lines.Clear();
        _placedGlyphs.Clear();
        _characters.Clear();
        var extents = settings.generationExtents;
        var (alignX, alignY) = ((int)settings.textAnchor % 3 * 0.5f, (int)settings.textAnchor / 3 * 0.5f);
        if (settings.verticalOverflow == VerticalWrapMode.Truncate)
        {
            RemoveOverflowingLines(settings);
        }
        var height = GetHeight(settings);
        var (left, bottom) = (-extents.x * settings.pivot.x, -extents.y * settings.pivot.y);
        var top = bottom + extents.y - (extents.y - height) * alignY;
        var (minX, maxX) = (float.PositiveInfinity, float.NegativeInfinity);
        var lineTop = top;
        var pen = Vector2.zero;
        var bidi = BidiText.IsNeeded(text) ? new BidiText([.. _glyphs.Select(static glyph => glyph.codepoint)]) : null;
        startsAtRight = bidi?.StartsAtRight(0) == true;
        foreach (var line in _textLines)
        {
            var lineHeight = settings.font.LineHeight(line.size);
            pen = new Vector2(left + (extents.x - line.width) * alignX, lineTop - settings.font.Ascent(line.size));
            (minX, maxX) = (Math.Min(minX, pen.x), Math.Max(maxX, pen.x + line.width));
            _lines.Add(new UILineInfo(line.start < _glyphs.Count ? _glyphs[line.start].sourceIndex : text.Length, lineTop, lineHeight));
            // Not with monospaced digits: a clock would move with each change of its last digit.
            if (bidi is null && alignX == 0.5f && !settings.evenDigits)
            {
                pen.x += GetPunctuationOffset(line, size);
            }
            if (bidi is not null)
            {
                pen.x = PlaceBidiLine(bidi, line, size, pen, lineTop);
            }
            else
            {
                foreach (ref readonly var glyph in CollectionsMarshal.AsSpan(_glyphs)[line.start..line.end])
                {
                    pen.x += PlaceGlyph(glyph, size, pen, lineTop);
                }
            }
            lineTop -= lineHeight * settings.lineSpacing;
        }
        characterCountVisible = _characters.Count;
        AddCharacters(text.Length, new UICharInfo(new Vector2(pen.x, _lines[^1].topY), 0));
        rectExtents = maxX >= minX ? new Rect(minX, top - height, maxX - minX, height) : default;
    }

    /// <summary>
    /// How far a centered line has to move for its visible part to be centered: Chinese punctuation at its end is half empty. Single characters stay
    /// where their font puts them.
    /// </summary>
    private float GetPunctuationOffset(in TextLine line, float size)
    {
        var glyphs = CollectionsMarshal.AsSpan(_glyphs)[line.start..line.end];
        while (glyphs is [.., { isSpace: true } or { isLineEnd: true }])
        {
            glyphs = glyphs[..^1];
        }
        return glyphs.Length < 2 ? 0 : (GetSideBearings(glyphs[^1], size).Right - GetSideBearings(glyphs[0], size).Left) / 2;
    }

    private static (float Left, float Right) GetSideBearings(in StyledGlyph glyph, float size)
    {
        var (left, right) = glyph.isSpace ? default : glyph.fontGlyph.face?.GetSideBearings(glyph.fontGlyph.glyphIndex) ?? default;
        return (left * glyph.GetSize(size), right * glyph.GetSize(size));
    }

    /// <summary>Returns the glyph's width, which is never below 0.</summary>
    private float PlaceGlyph(in StyledGlyph glyph, float size, Vector2 pen, float lineTop, bool isRightToLeft = false)
    {
        var width = glyph.GetWidth(size);
        var (caret, advance) = isRightToLeft ? (pen.x + width, -width) : (pen.x, width);
        if (glyph.sourceIndex < _characters.Count)
        {
            // Another glyph of the same character.
            _characters[^1] = _characters[^1] with { charWidth = _characters[^1].charWidth + advance };
        }
        else
        {
            AddCharacters(glyph.sourceIndex, new UICharInfo(new Vector2(caret, lineTop), advance));
        }
        if (!glyph.isSpace && !glyph.isLineEnd)
        {
            _placedGlyphs.Add(
                new PlacedGlyph(glyph.fontGlyph, pen + glyph.fontGlyph.shift * glyph.GetSize(size), glyph.GetSize(size), glyph.style, glyph.color));
        }
        return width;
    }

    /// <summary>Places a line that contains right-to-left text. Returns the position of the caret at its end.</summary>
    private float PlaceBidiLine(BidiText bidi, in TextLine line, float size, Vector2 pen, float lineTop)
    {
        var (positions, left) = (new float[line.end - line.start], pen.x);
        foreach (var glyph in bidi.GetVisualOrder(line.start, line.end))
        {
            positions[glyph - line.start] = left;
            left += _glyphs[glyph].GetWidth(size);
        }
        // If the line was broken, its trailing spaces extend beyond its edge.
        var isBroken = line.end < _glyphs.Count && !_glyphs[line.end - 1].isLineEnd;
        var (end, shift) = (pen.x, isBroken && bidi.StartsAtRight(line.start) ? pen.x + line.width - left : 0);
        for (var i = line.start; i < line.end; i++)
        {
            var (glyph, mirrored) = (_glyphs[i], bidi.GetMirrored(i));
            glyph = mirrored == glyph.codepoint ? glyph : glyph with { fontGlyph = _settings.font.GetFontGlyph(mirrored) };
            pen.x = positions[i - line.start] + shift;
            var width = PlaceGlyph(glyph, size, pen, lineTop, bidi.IsRightToLeft(i));
            end = bidi.IsRightToLeft(i) ? pen.x : pen.x + width;
        }
        return end;
    }

    /// <summary>Parts of tags and second halves of surrogate pairs get the position of the next character.</summary>
    private void AddCharacters(int textIndex, UICharInfo character)
    {
        if (_characters.Count > 0 && _characters.Count < textIndex && !_settings.richText)
        {
            DivideLigature(textIndex);
        }
        while (_characters.Count < textIndex)
        {
            _characters.Add(character with { charWidth = 0 });
        }
        _characters.Add(character);
    }

    /// <summary>If the last glyph is a ligature of several letters (لا), divides its width, so that the caret can be placed between them.</summary>
    private void DivideLigature(int textIndex)
    {
        var (first, ligature) = (_characters.Count - 1, _characters[^1]);
        if (_text!.GetNextCharacterBoundary(first) >= textIndex)
        {
            return;
        }
        var letters = new List<int>();
        for (var at = first; at < textIndex; at = _text!.GetNextCharacterBoundary(at))
        {
            letters.Add(at);
        }
        var width = ligature.charWidth / letters.Count;
        _characters[first] = ligature with { charWidth = width };
        for (var i = 1; i < letters.Count; i++)
        {
            AddCharacters(letters[i], new UICharInfo(ligature.cursorPos + new Vector2(width * i, 0), width));
        }
    }

    private void RemoveOverflowingLines(in TextGenerationSettings settings)
    {
        // The first line always stays: otherwise a label that isn't quite tall enough for its text would be empty.
        var (usedHeight, visibleLines) = (0f, 1);
        for (var i = 0; i < _textLines.Count; i++)
        {
            var height = settings.font.LineHeight(_textLines[i].size);
            if (usedHeight + height <= settings.generationExtents.y + 0.01f)
            {
                visibleLines = i + 1;
            }
            usedHeight += height * settings.lineSpacing;
        }
        _textLines.RemoveRange(visibleLines, _textLines.Count - visibleLines);
    }
}
