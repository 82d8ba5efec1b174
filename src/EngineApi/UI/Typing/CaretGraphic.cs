/*
 * Draws one mesh for an edited text field: a blinking caret while both indices are equal,
 * otherwise bars behind the selected characters. Create makes the object beside the label, and
 * Show then stores the indices and asks for a new mesh. OnPopulateMesh builds it from the label's
 * text layout. LateUpdate asks for another one when the blink phase differs from the one last
 * drawn, which _isCaretVisible remembers.
 */
namespace EngineApi.UI;

/// <summary>Draws the caret and the selection of a text field behind its letters. It exists while the field is edited.</summary>
internal sealed class CaretGraphic : MaskableGraphic
{
    /// <summary>Characters with at most this distance are side by side: their selection is drawn as one bar.</summary>
    private const float MaxGap = 0.01f;

    private InputField? _field;
    private Text? _label;
    private int _start;
    private int _end;
    private double _blinkStart;
    private bool _isCaretVisible;

    /// <summary>
    /// The blink rate is in cycles per second, and the caret shows for the first half of each: at
    /// rate 2 it is visible 0.2 s after _blinkStart (0.4) and hidden after 0.3 s (0.6). A rate of 0
    /// or less keeps it visible.
    /// </summary>
    private bool ShouldCaretBeVisible => _field!.caretBlinkRate <= 0 || (Time.unscaledTime - _blinkStart) * _field.caretBlinkRate % 1 < 0.5f;

    public static CaretGraphic Create(InputField field, Text label)
    {
        var caret = new GameObject("Caret", typeof(RectTransform), typeof(CaretGraphic), typeof(LayoutElement)).GetComponent<CaretGraphic>()!;
        (caret._field, caret._label) = (field, label);
        caret.raycastTarget = false;
        caret.GetComponent<LayoutElement>()!.ignoreLayout = true;
        caret.transform.SetParent(label.transform.parent, false);
        // Taking the label's sibling index moves the label one place later in the order, so the
        // letters are drawn over the caret.
        caret.transform.SetSiblingIndex(label.transform.GetSiblingIndex());
        return caret;
    }

    /// <summary>Marks these characters of the label, or shows a caret if both indices are the same.</summary>
    public void Show(int start, int end)
    {
        // Matching the label's rectangle lets positions from the text layout be used here
        // unchanged. Restarting the blink shows the caret right after it moves.
        var (caretRect, label) = (rectTransform, _label!.rectTransform);
        (caretRect.anchorMin, caretRect.anchorMax, caretRect.pivot) = (label.anchorMin, label.anchorMax, label.pivot);
        (caretRect.sizeDelta, caretRect.anchoredPosition) = (label.sizeDelta, label.anchoredPosition);
        (_start, _end, _blinkStart) = (start, end, Time.unscaledTime);
        SetVerticesDirty();
    }

    protected internal override void LateUpdate()
    {
        if (_field != null && ShouldCaretBeVisible != _isCaretVisible)
        {
            SetVerticesDirty();
        }
    }

    protected override void OnPopulateMesh(VertexHelper vh)
    {
        if (_field == null || _label == null)
        {
            return;
        }
        // Recorded for a selection too, or LateUpdate would ask for a new mesh in each frame where
        // the phase differs.
        _isCaretVisible = ShouldCaretBeVisible;
        var layout = _label.cachedTextGenerator;
        layout.Populate(_label.text, _label.GetGenerationSettings(_label.rectTransform.rectSize));
        var (start, end) = (Math.Clamp(_start, 0, layout.characterCount - 1), Math.Clamp(_end, 0, layout.characterCount - 1));
        if (start != end)
        {
            AddSelection(vh, layout, start, end);
        }
        else if (_isCaretVisible && !_field.readOnly)
        {
            var line = layout.lines[layout.GetLineOf(start)];
            AddBar(vh, line, layout.characters[start].cursorPos.x - _field.caretWidth / 2f, _field.caretWidth, _field.caretColor);
        }
    }

    private void AddSelection(VertexHelper vh, TextGenerator layout, int start, int end)
    {
        for (var line = layout.GetLineOf(start); line <= layout.GetLineOf(end); line++)
        {
            var first = Math.Max(start, layout.lines[line].startCharIdx);
            var (left, right) = GetSides(layout.characters[first]);
            // With characters 3 to 7 selected (end is 8) and a line ending at index 5, this line
            // covers 3 to 5 and the next one begins at 6.
            for (var i = first + 1; i < Math.Min(end, layout.GetLineEnd(line) + 1); i++)
            {
                // Where the text direction changes, consecutive characters aren't side by side.
                var (from, to) = GetSides(layout.characters[i]);
                if (from > right + MaxGap || to < left - MaxGap)
                {
                    AddSelectionBar(vh, layout.lines[line], left, right);
                    (left, right) = (from, to);
                }
                (left, right) = (Math.Min(left, from), Math.Max(right, to));
            }
            AddSelectionBar(vh, layout.lines[line], left, right);
        }
    }

    private static (float Left, float Right) GetSides(in UICharInfo character)
    {
        // A negative width is put in order too: position 50 with width -8 gives 42 to 50.
        var (start, end) = (character.cursorPos.x, character.cursorPos.x + character.charWidth);
        return (Math.Min(start, end), Math.Max(start, end));
    }

    /// <summary>Adds at least a narrow bar, so that empty lines within the selection are marked.</summary>
    private void AddSelectionBar(VertexHelper vh, in UILineInfo line, float left, float right) =>
        AddBar(vh, line, left, Math.Max(right - left, _field!.caretWidth * 2), _field.selectionColor);

    private static void AddBar(VertexHelper vh, in UILineInfo line, float left, float width, Color color) =>
        vh.AddQuad(new Rect(left, line.topY - line.height, width, line.height), new Rect(0, 0, 1, 1), color);
}
