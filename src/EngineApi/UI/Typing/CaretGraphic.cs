namespace EngineApi.UI;

/// <summary>Draws the caret and the selection of a text field behind its letters. It exists while the field is edited.</summary>
internal sealed class CaretGraphic : MaskableGraphic
{
    private const float Touching = 0.01f;

    private InputField? _field;
    private Text? _label;
    private int _start;
    private int _end;
    private double _blinkStart;
    private bool _isOn;

    private bool ShouldBeOn => _field!.caretBlinkRate <= 0 || (Time.unscaledTime - _blinkStart) * _field.caretBlinkRate % 1 < 0.5f;

    public static CaretGraphic Create(InputField field, Text label)
    {
        var made = new GameObject("Caret", typeof(RectTransform), typeof(CaretGraphic), typeof(LayoutElement)).GetComponent<CaretGraphic>()!;
        (made._field, made._label) = (field, label);
        made.raycastTarget = false;
        made.GetComponent<LayoutElement>()!.ignoreLayout = true;
        made.transform.SetParent(label.transform.parent, false);
        made.transform.SetSiblingIndex(label.transform.GetSiblingIndex());
        return made;
    }

    /// <summary>Marks these characters of the label, or shows a caret if both places are the same.</summary>
    public void Show(int start, int end)
    {
        var (own, label) = (rectTransform, _label!.rectTransform);
        (own.anchorMin, own.anchorMax, own.pivot) = (label.anchorMin, label.anchorMax, label.pivot);
        (own.sizeDelta, own.anchoredPosition) = (label.sizeDelta, label.anchoredPosition);
        (_start, _end, _blinkStart) = (start, end, Time.unscaledTime);
        SetVerticesDirty();
    }

    protected internal override void LateUpdate()
    {
        if (_field != null && ShouldBeOn != _isOn)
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
        _isOn = ShouldBeOn;
        var layout = _label.cachedTextGenerator;
        layout.Populate(_label.text, _label.GetGenerationSettings(_label.rectTransform.rectSize));
        var (start, end) = (Math.Clamp(_start, 0, layout.characterCount - 1), Math.Clamp(_end, 0, layout.characterCount - 1));
        if (start != end)
        {
            AddSelection(vh, layout, start, end);
        }
        else if (_isOn && !_field.readOnly)
        {
            var line = layout.lines[layout.LineOf(start)];
            AddBar(vh, line, layout.characters[start].cursorPos.x - _field.caretWidth / 2f, _field.caretWidth, _field.caretColor);
        }
    }

    private void AddSelection(VertexHelper vh, TextGenerator layout, int start, int end)
    {
        for (var line = layout.LineOf(start); line <= layout.LineOf(end); line++)
        {
            var first = Math.Max(start, layout.lines[line].startCharIdx);
            var (left, right) = SidesOf(layout.characters[first]);
            for (var i = first + 1; i < Math.Min(end, layout.EndOf(line) + 1); i++)
            {
                // Where the text direction changes, consecutive characters aren't side by side.
                var (from, to) = SidesOf(layout.characters[i]);
                if (from > right + Touching || to < left - Touching)
                {
                    AddSelected(vh, layout.lines[line], left, right);
                    (left, right) = (from, to);
                }
                (left, right) = (Math.Min(left, from), Math.Max(right, to));
            }
            AddSelected(vh, layout.lines[line], left, right);
        }
    }

    private static (float Left, float Right) SidesOf(in UICharInfo character)
    {
        var (before, behind) = (character.cursorPos.x, character.cursorPos.x + character.charWidth);
        return (Math.Min(before, behind), Math.Max(before, behind));
    }

    /// <summary>Empty lines within the selection are marked as well, by a narrow bar.</summary>
    private void AddSelected(VertexHelper vh, in UILineInfo line, float left, float right) =>
        AddBar(vh, line, left, Math.Max(right - left, _field!.caretWidth * 2), _field.selectionColor);

    private static void AddBar(VertexHelper vh, in UILineInfo line, float left, float width, Color color) =>
        vh.AddQuad(new Rect(left, line.topY - line.height, width, line.height), new Rect(0, 0, 1, 1), color);
}
