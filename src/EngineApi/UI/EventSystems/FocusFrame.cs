using EngineApi.UI;

namespace EngineApi.EventSystems;

/// <summary>The frame around the control that the keyboard has selected. It is a child of that control, so that it moves along.</summary>
internal sealed class FocusFrame
{
    private const float Margin = 5;
    private const float LineWidth = 3;

    private GameObject? _owner;
    private GameObject? _frame;

    public void Update(GameObject? selected, Color color)
    {
        if (ReferenceEquals(_owner, selected) && (selected is null || _frame != null))
        {
            return;
        }
        // Destroyed immediately: otherwise the old and the new focus frame would both be visible for a moment.
        Object.DestroyImmediate(_frame);
        _owner.Alive()?.GetComponent<Selectable>()?.OnFocusFrameChanged(false);
        (_owner, _frame) = (selected, null);
        if (selected == null || selected.transform is not RectTransform rect)
        {
            return;
        }
        // The white line is visible on dark backgrounds, the colored one on light backgrounds.
        _frame = AddFrame(rect, Margin + LineWidth, Color.white);
        AddFrame((RectTransform)_frame.transform, -LineWidth, color);
        selected.GetComponent<Selectable>()?.OnFocusFrameChanged(true);
    }

    private static GameObject AddFrame(RectTransform target, float margin, Color color)
    {
        var line = new GameObject("Focus", typeof(RectTransform), typeof(LayoutElement), typeof(Image));
        line.GetComponent<LayoutElement>()!.ignoreLayout = true;
        var frameTransform = (RectTransform)line.transform;
        frameTransform.SetParent(target, false);
        frameTransform.anchor = RectAnchor.Stretch;
        frameTransform.sizeDelta = new Vector2(2 * margin, 2 * margin);
        var image = line.GetComponent<Image>()!;
        image.shape = "line24";
        image.color = color;
        image.raycastTarget = false;
        return line;
    }
}
