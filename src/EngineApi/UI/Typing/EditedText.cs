using System.Globalization;

namespace EngineApi.UI;

/// <summary>A text with a caret and a selection, and the effects of keys on them.</summary>
internal sealed class EditedText
{
    private int _anchor;
    private int _focus;

    public string text { get; private set; } = "";

    /// <summary>The fixed end of the selection.</summary>
    public int anchor
    {
        get => _anchor;
        set => _anchor = text.CharacterEdge(value);
    }

    /// <summary>The moving end of the selection, which is the caret.</summary>
    public int focus
    {
        get => _focus;
        set => _focus = text.CharacterEdge(value);
    }

    public int start => Math.Min(_anchor, _focus);

    public int end => Math.Max(_anchor, _focus);

    public bool hasSelection => _anchor != _focus;

    public string selected => text[start..end];

    /// <summary>The text without the selected part.</summary>
    public string unselected => hasSelection ? text.Remove(start, end - start) : text;

    public void Set(string value)
    {
        text = value;
        (anchor, focus) = (_anchor, _focus);
    }

    public void SelectAll() => (_anchor, _focus) = (0, text.Length);

    public void MoveTo(int place, bool extend)
    {
        focus = place;
        if (!extend)
        {
            _anchor = _focus;
        }
    }

    /// <summary>Moves by a character, or to the beginning of a word. Without Shift, a selection ends at its side instead.</summary>
    public void Step(int direction, bool word, bool extend)
    {
        if (hasSelection && !extend && !word)
        {
            MoveTo(direction < 0 ? start : end, false);
            return;
        }
        MoveTo(word ? Word(_focus, direction) : Neighbour(_focus, direction), extend);
    }

    /// <summary>Replaces the selection with a text.</summary>
    public void Insert(string insertion)
    {
        var at = start;
        text = string.Concat(text.AsSpan(0, at), insertion, text.AsSpan(end));
        _anchor = _focus = at + insertion.Length;
    }

    /// <summary>Combines an accent before the caret with the letter before it.</summary>
    public void JoinAccent()
    {
        if (_focus > 1 && Accents.Join(text[_focus - 2], text[_focus - 1]) is { } joined)
        {
            _anchor = _focus - 2;
            Insert(joined.ToString());
        }
    }

    /// <summary>Deletes the selection, or else the character or word beside the caret. False if there is nothing to delete.</summary>
    public bool Delete(int direction, bool word)
    {
        if (!hasSelection)
        {
            // Letters that were composed of several characters, as in Hindi, lose only the last of them.
            _focus = word ? Word(_focus, direction)
                : direction < 0 && _focus > 0 && TextShaper.IsIn(text.AsSpan(_focus - 1, 1)) ? _focus - 1
                : Neighbour(_focus, direction);
        }
        if (!hasSelection)
        {
            return false;
        }
        Insert("");
        return true;
    }

    public void SelectWordAt(int place)
    {
        var from = place;
        while (from > 0 && IsWordPart(text[from - 1]))
        {
            from--;
        }
        var to = place;
        while (to < text.Length && IsWordPart(text[to]))
        {
            to++;
        }
        (_anchor, _focus) = (from, to);
    }

    private int Neighbour(int place, int direction) => direction < 0 ? text.EdgesAround(place).Before : text.CharacterEdge(place + 1);

    private int Word(int place, int direction)
    {
        if (direction < 0)
        {
            while (place > 0 && !IsWordPart(text[place - 1]))
            {
                place--;
            }
            while (place > 0 && IsWordPart(text[place - 1]))
            {
                place--;
            }
            return place;
        }
        while (place < text.Length && IsWordPart(text[place]))
        {
            place++;
        }
        while (place < text.Length && !IsWordPart(text[place]))
        {
            place++;
        }
        return place;
    }

    private static bool IsWordPart(char character) => char.IsLetterOrDigit(character) || character == '_' || char.IsSurrogate(character)
        || char.GetUnicodeCategory(character) is UnicodeCategory.NonSpacingMark or UnicodeCategory.SpacingCombiningMark or UnicodeCategory.Format;
}
