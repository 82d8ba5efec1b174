/*
 * Turns key events into edits of the text, caret movements and the end of the editing.
 * OnUpdateSelected passes each key press to ProcessEvent, and PressKey tries the Ctrl shortcuts
 * before the other keys. Typed and pasted characters both go through TypeCharacter, which applies
 * the validation, the length limit and the font check. Only TypeCharacter and Delete heed
 * readOnly, so the caret, selecting and copying still work in a read-only field.
 */
using System.Text;

namespace EngineApi.UI;

/// <content>Handles key presses.</content>
public partial class InputField
{
    /// <summary>The clipboard may hold texts of any length, and each character is validated.</summary>
    private const int MaxPasteLength = 10_000;

    /// <summary>
    /// The first half of a surrogate pair, until the next character arrives; 0 if none is waiting.
    /// </summary>
    private char _highSurrogate;

    /// <summary>Handles the event as a key press, whatever its type.</summary>
    public void ProcessEvent(Event? e)
    {
        if (e is not null)
        {
            PressKey(e);
            // The label is updated after the whole key press, so a long paste doesn't update it
            // for each character. Listeners of onValueChanged therefore run before the label shows
            // a typed character.
            ForceLabelUpdate();
        }
    }

    private void PressKey(Event e)
    {
        // AltGr arrives as Ctrl+Alt on Windows and must still type its characters. Ctrl with a key
        // that is no shortcut goes on to the switch, where it makes Backspace, Delete and the
        // arrows work by word.
        if (e.control && !e.alt && TryPressShortcut(e.keyCode))
        {
            return;
        }
        switch (e.keyCode)
        {
            case KeyCode.Backspace:
                Delete(-1, e.control);
                break;
            case KeyCode.Delete:
                Delete(1, e.control);
                break;
            case KeyCode.LeftArrow:
                _editedText.MoveCaret(GetStep(-1), e.control, e.shift);
                break;
            case KeyCode.RightArrow:
                _editedText.MoveCaret(GetStep(1), e.control, e.shift);
                break;
            case KeyCode.UpArrow:
                MoveByLine(-1, e.shift);
                break;
            case KeyCode.DownArrow:
                MoveByLine(1, e.shift);
                break;
            case KeyCode.Home:
                _editedText.MoveTo(GetLineEdge(-1), e.shift);
                break;
            case KeyCode.End:
                _editedText.MoveTo(GetLineEdge(1), e.shift);
                break;
            case KeyCode.Return or KeyCode.KeypadEnter:
                if (_lineType == LineType.MultiLineNewline)
                {
                    TypeCharacter('\n');
                }
                else
                {
                    // Ends the editing first, so that onEndEdit is raised before the button
                    // reacts.
                    DeactivateInputField();
                    if (enterButton != null)
                    {
                        enterButton.OnSubmit(null);
                    }
                }
                break;
            case KeyCode.Escape:
                Input.ConsumeBackKey();
                // The flag and the old text are set before the editing ends, so listeners of
                // onEndEdit see both. Restoring a changed text also raises onValueChanged.
                wasCanceled = true;
                SetText(_originalText);
                DeactivateInputField();
                break;
            default:
                // Drops control characters, including the 0 of keys that have no character.
                if (e.character >= ' ' || e.character == '\n' && multiLine)
                {
                    TypeCharacter(e.character);
                }
                break;
        }
    }

    private bool TryPressShortcut(KeyCode key)
    {
        switch (key)
        {
            case KeyCode.A:
                _editedText.SelectAll();
                return true;
            case KeyCode.C or KeyCode.X:
                // Passwords must not get into the clipboard.
                if (_editedText.hasSelection && _inputType != InputType.Password)
                {
                    Clipboard.text = _editedText.selected;
                    if (key == KeyCode.X)
                    {
                        // In a read-only field Delete does nothing, so cutting only copies.
                        Delete(-1, false);
                    }
                }
                // Counts as handled even if nothing was copied, so that no letter is typed
                // instead.
                return true;
            case KeyCode.V:
                foreach (var character in Clipboard.text.Take(MaxPasteLength))
                {
                    // Windows line ends lose their '\r' here. Pasting "ab\r\ncd" gives two lines
                    // in a multi-line field and "abcd" in a single-line one.
                    if (character >= ' ' || character == '\n' && multiLine)
                    {
                        TypeCharacter(character);
                    }
                }
                return true;
            default:
                return false;
        }
    }

    private void TypeCharacter(char typed)
    {
        if (readOnly)
        {
            return;
        }
        // Characters beyond the first 65536 arrive as two surrogates, which are inserted together.
        if (char.IsHighSurrogate(typed))
        {
            _highSurrogate = typed;
            return;
        }
        // A second half without a first one, or a pair of which validation drops one half, leaves
        // a lone surrogate, which CanDisplay rejects.
        var typedCharacter = char.IsLowSurrogate(typed) ? Validate(_highSurrogate) + Validate(typed) : Validate(typed);
        _highSurrogate = default;
        // The selection is replaced, so its length counts as free: with a limit of 10, 10
        // characters and 3 of them selected, 3 are free. A surrogate pair needs 2 and is refused
        // whole if only 1 is free.
        var freeLength = _characterLimit == 0 ? int.MaxValue : _characterLimit - text.Length + (_editedText.selectionEnd - _editedText.selectionStart);
        if (typedCharacter.Length <= freeLength && CanDisplay(typedCharacter))
        {
            _editedText.Insert(typedCharacter);
            _editedText.CombineAccent();
            onValueChanged?.Invoke(text);
        }
    }

    /// <summary>Returns what to insert for the character; empty if it isn't allowed.</summary>
    private string Validate(char typed)
    {
        if (typed == default)
        {
            return "";
        }
        // The delegate gets the text with the selection still in it, the built-in filter the text
        // without it. The index is the selection's start for both.
        var allowed = onValidateInput is { } validate
            ? validate(text, _editedText.selectionStart, typed)
            : InputCharacterFilter.Apply(_characterValidation, _editedText.unselected, _editedText.selectionStart, typed);
        return allowed == default ? "" : allowed.ToString();
    }

    /// <summary>Rejects characters that no font has: they would be unreadable in a name.</summary>
    private bool CanDisplay(string typedCharacter) =>
        typedCharacter.Length > 0 && Rune.TryGetRuneAt(typedCharacter, 0, out var rune)
            && (typedCharacter == "\n" || (_textComponent == null ? Font.standard : _textComponent.font!).HasCharacter(rune.Value));

    private void Delete(int direction, bool byWord)
    {
        if (!readOnly && _editedText.Delete(direction, byWord))
        {
            onValueChanged?.Invoke(text);
        }
    }

    /// <summary>In right-to-left text, the next character is at the left.</summary>
    private int GetStep(int visualDirection) => _textComponent != null && GetFullLayout().startsAtRight ? -visualDirection : visualDirection;

    private void MoveByLine(int direction, bool extend)
    {
        // Without lines to move between, up goes to the start of the text and down to its end.
        if (_textComponent == null || !multiLine)
        {
            _editedText.MoveTo(direction < 0 ? 0 : text.Length, extend);
            return;
        }
        var layout = GetFullLayout();
        var from = layout.characters[_editedText.caret].cursorPos;
        var line = layout.GetLineOf(_editedText.caret) + direction;
        var target = line < 0 ? 0
            : line >= layout.lineCount ? text.Length
            : layout.GetIndexInLine(line, from.x);
        _editedText.MoveTo(target, extend);
    }

    private int GetLineEdge(int direction)
    {
        if (_textComponent == null || !multiLine)
        {
            return direction < 0 ? 0 : text.Length;
        }
        var layout = GetFullLayout();
        var line = layout.GetLineOf(_editedText.caret);
        return direction < 0 ? layout.lines[line].startCharIdx : layout.GetLineEnd(line);
    }

    private TextGenerator GetFullLayout()
    {
        // Lays out the whole text, not just the visible part that the label holds, because caret
        // indices count from the start of the text. A password's mask has the same length, so they
        // fit it too. Callers must have checked that there is a text component.
        var layout = _textComponent!.cachedTextGeneratorForLayout;
        layout.Populate(DisplayedText, _textComponent.GetGenerationSettings(_textComponent.rectTransform.rectSize));
        return layout;
    }
}
