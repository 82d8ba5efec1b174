using System.Globalization;

namespace EngineApi.UI;

/// <summary>A text with a caret and a selection, and the effects of keys on them.</summary>
internal sealed class EditedText
{
    private int _anchor;
    private int _caret;

    public string text { get; private set; } = "";

    /// <summary>The fixed end of the selection.</summary>
    public int anchor
    {
        get => _anchor;
        set => _anchor = text.GetCharacterBoundary(value);
    }

    /// <summary>The moving end of the selection, which is the caret.</summary>
    public int caret
    {
        get => _caret;
        set => _caret = text.GetCharacterBoundary(value);
    }

    public int selectionStart => Math.Min(_anchor, _caret);

    public int selectionEnd => Math.Max(_anchor, _caret);

    public bool hasSelection => _anchor != _caret;

    public string selected => text[selectionStart..selectionEnd];

    /// <summary>The text without the selected part.</summary>
    public string unselected => hasSelection ? text.Remove(selectionStart, selectionEnd - selectionStart) : text;

    public void Set(string value)
    {
        text = value;
        (anchor, caret) = (_anchor, _caret);
    }

    public void SelectAll() => (_anchor, _caret) = (0, text.Length);

    public void MoveTo(int index, bool extend)
    {
        caret = index;
        if (!extend)
        {
            _anchor = _caret;
        }
    }

    /// <summary>Moves by a character, or to the beginning of a word. Without extending, a move by a character just collapses a selection.</summary>
    public void MoveCaret(int direction, bool byWord, bool extend)
    {
        if (hasSelection && !extend && !byWord)
        {
            MoveTo(direction < 0 ? selectionStart : selectionEnd, extend: false);
            return;
        }
        MoveTo(byWord ? FindWordEdge(_caret, direction) : GetNeighbor(_caret, direction), extend);
    }

    /// <summary>Replaces the selection with a text.</summary>
    public void Insert(string insertion)
    {
        var at = selectionStart;
        text = string.Concat(text.AsSpan(0, at), insertion, text.AsSpan(selectionEnd));
        _anchor = _caret = at + insertion.Length;
    }

    /// <summary>Combines an accent before the caret with the letter before it.</summary>
    public void CombineAccent()
    {
        if (_caret > 1 && Accents.Combine(text[_caret - 2], text[_caret - 1]) is { } combined)
        {
            _anchor = _caret - 2;
            Insert(combined.ToString());
        }
    }

    /// <summary>Deletes the selection, or else the character or word beside the caret. False if there is nothing to delete.</summary>
    public bool Delete(int direction, bool byWord)
    {
        if (!hasSelection)
        {
            // Backspace only removes the last character of letters that were composed of several, as in Hindi.
            _caret = byWord ? FindWordEdge(_caret, direction)
                : direction < 0 && _caret > 0 && TextShaper.IsNeeded(text.AsSpan(_caret - 1, 1)) ? _caret - 1
                : GetNeighbor(_caret, direction);
        }
        if (!hasSelection)
        {
            return false;
        }
        Insert("");
        return true;
    }

    public void SelectWordAt(int index)
    {
        var from = index;
        while (from > 0 && IsWordPart(text[from - 1]))
        {
            from--;
        }
        var to = index;
        while (to < text.Length && IsWordPart(text[to]))
        {
            to++;
        }
        (_anchor, _caret) = (from, to);
    }

    private int GetNeighbor(int index, int direction) => direction < 0 ? text.GetCharacterBoundariesAround(index).Before : text.GetCharacterBoundary(index + 1);

    private int FindWordEdge(int index, int direction)
    {
        if (direction < 0)
        {
            while (index > 0 && !IsWordPart(text[index - 1]))
            {
                index--;
            }
            while (index > 0 && IsWordPart(text[index - 1]))
            {
                index--;
            }
            return index;
        }
        while (index < text.Length && IsWordPart(text[index]))
        {
            index++;
        }
        while (index < text.Length && !IsWordPart(text[index]))
        {
            index++;
        }
        return index;
    }

    private static bool IsWordPart(char character) => char.IsLetterOrDigit(character) || character == '_' || char.IsSurrogate(character)
        || char.GetUnicodeCategory(character) is UnicodeCategory.NonSpacingMark or UnicodeCategory.SpacingCombiningMark or UnicodeCategory.Format;
}
