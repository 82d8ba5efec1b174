using System.Runtime.InteropServices;

namespace EngineApi;

/// <summary>Where a character's cursor stands, at the top of its line, and how far the pen moves on.</summary>
public readonly record struct UICharInfo(Vector2 cursorPos, float charWidth);

/// <summary>A laid out line.</summary>
public readonly record struct UILineInfo(int startCharIdx, float topY, float height);

/// <summary>Lays out a text and keeps the result until the text or its settings change.</summary>
public sealed class TextGenerator
{
    /// <summary>No letter is drawn larger.</summary>
    private const int LargestSize = 1000;

    private readonly LetterReader _reader = new();
    private readonly List<Letter> _letters = [];
    private readonly List<TextLine> _textLines = [];
    private readonly List<UILineInfo> _lines = [];
    private readonly List<UICharInfo> _characters = [];
    private readonly List<PlacedLetter> _placed = [];
    private string? _text;
    private TextGenerationSettings _settings;

    /// <summary>A letter with the place of its pen on the base line.</summary>
    internal readonly record struct PlacedLetter(int codepoint, Vector2 place, float size, FontStyle style, Color32 color);

    /// <summary>One for each UTF-16 unit of the text and one for its end.</summary>
    public IReadOnlyList<UICharInfo> characters => _characters;

    public IReadOnlyList<UILineInfo> lines => _lines;

    public int characterCount => _characters.Count;

    public int lineCount => _lines.Count;

    /// <summary>How many characters were laid out in lines that are shown.</summary>
    public int characterCountVisible { get; private set; }

    public int fontSizeUsedForBestFit { get; private set; }

    /// <summary>What the text covers, without room at the sides.</summary>
    public Rect rectExtents { get; private set; }

    internal ReadOnlySpan<PlacedLetter> placed => CollectionsMarshal.AsSpan(_placed);

    public void Invalidate() => _text = null;

    /// <summary>Lays the text out. False when there is no font.</summary>
    public bool Populate(string? text, TextGenerationSettings settings)
    {
        text ??= "";
        if (settings.font == null)
        {
            return false;
        }
        if (text == _text && settings == _settings)
        {
            return true;
        }
        (_text, _settings) = (text, settings);
        _reader.Read(text, settings, _letters);
        var size = settings.resizeTextForBestFit ? FindBestSize(settings) : settings.fontSize;
        fontSizeUsedForBestFit = (int)size;
        LineBreaker.Break(_letters, size, RoomFor(settings), _textLines);
        Place(text, settings, size);
        return true;
    }

    /// <summary>The width without any wrapping.</summary>
    public float GetPreferredWidth(string? text, TextGenerationSettings settings)
    {
        settings.horizontalOverflow = HorizontalWrapMode.Overflow;
        return Measure(text, settings).x;
    }

    /// <summary>The height within the width of the settings.</summary>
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
            // A word cut in two doesn't fit either.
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
        var isArranged = Writing.HasRightToLeft(text);
        foreach (var line in _textLines)
        {
            var lineHeight = settings.font.LineHeight(line.size);
            pen = new Vector2(left + (room.x - line.width) * alignX, lineTop - settings.font.Ascent(line.size));
            (minX, maxX) = (Math.Min(minX, pen.x), Math.Max(maxX, pen.x + line.width));
            _lines.Add(new UILineInfo(line.start < _letters.Count ? _letters[line.start].source : text.Length, lineTop, lineHeight));
            if (isArranged)
            {
                pen.x = PlaceArranged(line, size, pen, lineTop);
            }
            else
            {
                for (var i = line.start; i < line.end; i++)
                {
                    pen.x += PlaceLetter(_letters[i], size, pen, lineTop, pen.x);
                }
            }
            lineTop -= lineHeight * settings.lineSpacing;
        }
        characterCountVisible = _characters.Count;
        AddCharacters(text.Length, new UICharInfo(new Vector2(pen.x, _lines[^1].topY), 0));
        rectExtents = maxX >= minX ? new Rect(minX, top - height, maxX - minX, height) : default;
    }

    /// <summary>The width of the letter.</summary>
    /// <param name="caret">Where a caret stands before it.</param>
    private float PlaceLetter(in Letter letter, float size, Vector2 pen, float lineTop, float caret)
    {
        var width = letter.WidthIn(size);
        AddCharacters(letter.source, new UICharInfo(new Vector2(caret, lineTop), width));
        if (!letter.isSpace && !letter.isLineEnd)
        {
            _placed.Add(new PlacedLetter(letter.codepoint, pen, letter.SizeIn(size), letter.style, letter.color));
        }
        return width;
    }

    /// <summary>A line with words that run from right to left. Where its end is for the caret.</summary>
    private float PlaceArranged(in TextLine line, float size, Vector2 pen, float lineTop)
    {
        int[] letters = [.. _letters.Skip(line.start).Take(line.end - line.start).Select(static letter => letter.codepoint)];
        var places = new float[letters.Length];
        var (left, end) = (pen.x, pen.x);
        foreach (var place in Writing.Order(letters))
        {
            places[place] = left;
            left += _letters[line.start + place].WidthIn(size);
        }
        for (var i = 0; i < letters.Length; i++)
        {
            var letter = _letters[line.start + i];
            // Words that run to the left have their caret on the other side.
            var (before, after) = (places[i], places[i] + letter.WidthIn(size));
            (before, end) = Writing.IsRightToLeft(letters[i]) ? (after, before) : (before, after);
            PlaceLetter(letter with { codepoint = letters[i] }, size, pen with { x = places[i] }, lineTop, before);
        }
        return end;
    }

    /// <summary>Parts of tags and of characters made of two units stand where the next one does.</summary>
    private void AddCharacters(int place, UICharInfo character)
    {
        while (_characters.Count < place)
        {
            _characters.Add(character with { charWidth = 0 });
        }
        _characters.Add(character);
    }

    private void DropLinesThatDontFit(in TextGenerationSettings settings)
    {
        // The first one stays: a label that is a little too low for its text would be empty otherwise.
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
