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
    private const int LargestSize = 1000;

    private readonly RichTextParser _parser = new();
    private readonly List<StyledGlyph> _letters = [];
    private readonly List<TextLine> _textLines = [];
    private readonly List<UILineInfo> _lines = [];
    private readonly List<UICharInfo> _characters = [];
    private readonly List<PlacedGlyph> _placed = [];
    private string? _text;
    private TextGenerationSettings _settings;
    private int _lettersSeen;

    /// <summary>A glyph with its position on the baseline.</summary>
    internal readonly record struct PlacedGlyph(ShapedGlyph sign, Vector2 place, float size, FontStyle style, Color32 color);

    /// <summary>One for each UTF-16 unit of the text and one for its end.</summary>
    public IReadOnlyList<UICharInfo> characters => _characters;

    public IReadOnlyList<UILineInfo> lines => _lines;

    public int characterCount => _characters.Count;

    public int lineCount => _lines.Count;

    /// <summary>The number of characters in lines that are shown.</summary>
    public int characterCountVisible { get; private set; }

    public int fontSizeUsedForBestFit { get; private set; }

    /// <summary>The area that the text covers, without the space at its sides.</summary>
    public Rect rectExtents { get; private set; }

    internal bool beginsAtTheRight { get; private set; }

    internal ReadOnlySpan<PlacedGlyph> placed => CollectionsMarshal.AsSpan(_placed);

    public void Invalidate() => _text = null;

    /// <summary>Lays the text out. False when there is no font.</summary>
    public bool Populate(string? text, TextGenerationSettings settings)
    {
        text ??= "";
        if (settings.font == null)
        {
            return false;
        }
        if (text == _text && settings == _settings && _lettersSeen == Font.atlasVersion)
        {
            return true;
        }
        (_text, _settings, _lettersSeen) = (text, settings, Font.atlasVersion);
        _parser.Read(text, settings, _letters);
        var size = settings.resizeTextForBestFit ? FindBestSize(settings) : settings.fontSize;
        fontSizeUsedForBestFit = (int)size;
        LineBreaker.Break(_letters, size, RoomFor(settings), _textLines);
        Place(text, settings, size);
        return true;
    }

    /// <summary>The width without line breaks in between.</summary>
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

    private static float RoomFor(in TextGenerationSettings settings) =>
        settings.horizontalOverflow == HorizontalWrapMode.Wrap ? settings.generationExtents.x : float.PositiveInfinity;

    private float FindBestSize(in TextGenerationSettings settings)
    {
        var (low, high) = (Math.Clamp(settings.resizeTextMinSize, 1, LargestSize), Math.Clamp(settings.resizeTextMaxSize, 1, LargestSize));
        while (low < high)
        {
            var size = (low + high + 1) / 2;
            (low, high) = Fits(settings, size) ? (size, high) : (low, size - 1);
        }
        return low;
    }

    private bool Fits(in TextGenerationSettings settings, float size)
    {
        LineBreaker.Break(_letters, size, RoomFor(settings), _textLines);
        if (HeightOf(settings) > settings.generationExtents.y + 0.01f)
        {
            return false;
        }
        for (var i = 0; i < _textLines.Count; i++)
        {
            // A text doesn't fit either if a word has to be broken.
            if (_textLines[i].width > settings.generationExtents.x + 0.01f || i > 0 && IsWithinWord(_textLines[i].start))
            {
                return false;
            }
        }
        return true;
    }

    private bool IsWithinWord(int letter) =>
        letter < _letters.Count && char.IsAsciiLetterOrDigit((char)_letters[letter].codepoint) && char.IsAsciiLetterOrDigit((char)_letters[letter - 1].codepoint);

    private float HeightOf(in TextGenerationSettings settings)
    {
        var height = 0f;
        for (var i = 0; i < _textLines.Count; i++)
        {
            height += settings.font.LineHeight(_textLines[i].size) * (i < _textLines.Count - 1 ? settings.lineSpacing : 1);
        }
        return height;
    }

    private void Place(string text, in TextGenerationSettings settings, float size)
    {
        _lines.Clear();
        _placed.Clear();
        _characters.Clear();
        var room = settings.generationExtents;
        var (alignX, alignY) = ((int)settings.textAnchor % 3 * 0.5f, (int)settings.textAnchor / 3 * 0.5f);
        if (settings.verticalOverflow == VerticalWrapMode.Truncate)
        {
            DropLinesThatDontFit(settings);
        }
        var height = HeightOf(settings);
        var (left, bottom) = (-room.x * settings.pivot.x, -room.y * settings.pivot.y);
        var top = bottom + room.y - (room.y - height) * alignY;
        var (minX, maxX) = (float.PositiveInfinity, float.NegativeInfinity);
        var lineTop = top;
        var pen = Vector2.zero;
        var order = BidiText.IsNeeded(text) ? new BidiText([.. _letters.Select(static letter => letter.codepoint)]) : null;
        beginsAtTheRight = order?.BeginsAtTheRight(0) == true;
        foreach (var line in _textLines)
        {
            var lineHeight = settings.font.LineHeight(line.size);
            pen = new Vector2(left + (room.x - line.width) * alignX, lineTop - settings.font.Ascent(line.size));
            (minX, maxX) = (Math.Min(minX, pen.x), Math.Max(maxX, pen.x + line.width));
            _lines.Add(new UILineInfo(line.start < _letters.Count ? _letters[line.start].source : text.Length, lineTop, lineHeight));
            if (order is null && alignX == 0.5f && !settings.evenDigits)
            {
                pen.x += Balance(line, size);
            }
            if (order is not null)
            {
                pen.x = PlaceOrdered(order, line, size, pen, lineTop);
            }
            else
            {
                foreach (ref readonly var letter in CollectionsMarshal.AsSpan(_letters)[line.start..line.end])
                {
                    pen.x += PlaceLetter(letter, size, pen, lineTop);
                }
            }
            lineTop -= lineHeight * settings.lineSpacing;
        }
        characterCountVisible = _characters.Count;
        AddCharacters(text.Length, new UICharInfo(new Vector2(pen.x, _lines[^1].topY), 0));
        rectExtents = maxX >= minX ? new Rect(minX, top - height, maxX - minX, height) : default;
    }

    /// <summary>
    /// How far a centred line has to move for its visible part to be centred: Chinese punctuation at its end is half empty. Single characters stay
    /// where their font puts them.
    /// </summary>
    private float Balance(in TextLine line, float size)
    {
        var letters = CollectionsMarshal.AsSpan(_letters)[line.start..line.end];
        while (letters is [.., { isSpace: true } or { isLineEnd: true }])
        {
            letters = letters[..^1];
        }
        return letters.Length < 2 ? 0 : (BlanksOf(letters[^1], size).Right - BlanksOf(letters[0], size).Left) / 2;
    }

    private static (float Left, float Right) BlanksOf(in StyledGlyph letter, float size)
    {
        var (left, right) = letter.isSpace ? default : letter.sign.face?.Blanks(letter.sign.shape) ?? default;
        return (left * letter.SizeIn(size), right * letter.SizeIn(size));
    }

    /// <summary>Returns the advance width.</summary>
    private float PlaceLetter(in StyledGlyph letter, float size, Vector2 pen, float lineTop, bool runsToTheLeft = false)
    {
        var width = letter.WidthIn(size);
        var (caret, way) = runsToTheLeft ? (pen.x + width, -width) : (pen.x, width);
        if (letter.source < _characters.Count)
        {
            // Another glyph of the same character.
            _characters[^1] = _characters[^1] with { charWidth = _characters[^1].charWidth + way };
        }
        else
        {
            AddCharacters(letter.source, new UICharInfo(new Vector2(caret, lineTop), way));
        }
        if (!letter.isSpace && !letter.isLineEnd)
        {
            _placed.Add(new PlacedGlyph(letter.sign, pen + letter.sign.shift * letter.SizeIn(size), letter.SizeIn(size), letter.style, letter.color));
        }
        return width;
    }

    /// <summary>Places a line that contains right-to-left text. Returns the position of the caret at its end.</summary>
    private float PlaceOrdered(BidiText order, in TextLine line, float size, Vector2 pen, float lineTop)
    {
        var (places, left) = (new float[line.end - line.start], pen.x);
        foreach (var letter in order.Of(line.start, line.end))
        {
            places[letter - line.start] = left;
            left += _letters[letter].WidthIn(size);
        }
        // If the line was broken, its trailing spaces extend beyond its edge.
        var isBroken = line.end < _letters.Count && !_letters[line.end - 1].isLineEnd;
        var (end, shift) = (pen.x, isBroken && order.BeginsAtTheRight(line.start) ? pen.x + line.width - left : 0);
        for (var i = line.start; i < line.end; i++)
        {
            var (letter, facing) = (_letters[i], order.Facing(i));
            letter = facing == letter.codepoint ? letter : letter with { sign = _settings.font.ShapedGlyphOf(facing) };
            pen.x = places[i - line.start] + shift;
            var width = PlaceLetter(letter, size, pen, lineTop, order.RunsToTheLeft(i));
            end = order.RunsToTheLeft(i) ? pen.x : pen.x + width;
        }
        return end;
    }

    /// <summary>Parts of tags and second halves of surrogate pairs get the position of the next character.</summary>
    private void AddCharacters(int place, UICharInfo character)
    {
        if (_characters.Count > 0 && _characters.Count < place && !_settings.richText)
        {
            Divide(place);
        }
        while (_characters.Count < place)
        {
            _characters.Add(character with { charWidth = 0 });
        }
        _characters.Add(character);
    }

    /// <summary>If the last glyph is a ligature of several letters (لا), divides its width, so that the caret can be placed between them.</summary>
    private void Divide(int place)
    {
        var (first, whole) = (_characters.Count - 1, _characters[^1]);
        if (_text!.NextEdge(first) >= place)
        {
            return;
        }
        var letters = new List<int>();
        for (var at = first; at < place; at = _text!.NextEdge(at))
        {
            letters.Add(at);
        }
        var width = whole.charWidth / letters.Count;
        _characters[first] = whole with { charWidth = width };
        for (var i = 1; i < letters.Count; i++)
        {
            AddCharacters(letters[i], new UICharInfo(whole.cursorPos + new Vector2(width * i, 0), width));
        }
    }

    private void DropLinesThatDontFit(in TextGenerationSettings settings)
    {
        // The first line always stays: a label slightly too low for its text would be empty otherwise.
        var (above, fitting) = (0f, 1);
        for (var i = 0; i < _textLines.Count; i++)
        {
            var height = settings.font.LineHeight(_textLines[i].size);
            if (above + height <= settings.generationExtents.y + 0.01f)
            {
                fitting = i + 1;
            }
            above += height * settings.lineSpacing;
        }
        _textLines.RemoveRange(fitting, _textLines.Count - fitting);
    }
}
