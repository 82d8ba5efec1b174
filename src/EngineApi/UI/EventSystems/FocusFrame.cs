using EngineApi.UI;

namespace EngineApi.EventSystems;

/// <summary>The frame around the control that the keyboard has selected. It is a child of that control, so that it moves along.</summary>
internal sealed class FocusFrame
{
    private const float Margin = 5;
    private const float LineWidth = 3;

    private GameObject? _owner;
    private GameObject? _frame;

    public void Follow(GameObject? selected, Color color)
    {
        if (ReferenceEquals(_owner, selected) && (selected is null || _frame != null))
        {
            return;
        }
        // Destroyed at once: otherwise one frame would show both the old and the new one.
        Object.DestroyImmediate(_frame);
        _owner.Alive()?.GetComponent<Selectable>()?.ShowFrame(false);
        (_owner, _frame) = (selected, null);
        if (selected == null || selected.transform is not RectTransform rect)
        {
            return;
        }
        // The white line is visible on dark backgrounds, the coloured one on light backgrounds.
        _frame = AddLine(rect, Margin + LineWidth, Color.white);
        AddLine((RectTransform)_frame.transform, -LineWidth, color);
        selected.GetComponent<Selectable>()?.ShowFrame(true);
    }

    private static GameObject AddLine(RectTransform around, float margin, Color color)
    {
        var line = new GameObject("Focus", typeof(RectTransform), typeof(LayoutElement), typeof(Image));
        line.GetComponent<LayoutElement>()!.ignoreLayout = true;
        var place = (RectTransform)line.transform;
        place.SetParent(around, false);
        place.anchor = RectAnchor.Stretch;
        place.sizeDelta = new Vector2(2 * margin, 2 * margin);
        var image = line.GetComponent<Image>()!;
        image.shape = "line24";
        image.color = color;
        image.raycastTarget = false;
        return line;
    }
}
