using EngineApi.UI;

namespace EngineApi.EventSystems;

/// <summary>The frame around the control that the keyboard has reached. It lives below that control, so that it follows it.</summary>
internal sealed class FocusFrame
{
    private const float Margin = 6;

    private GameObject? _owner;
    private GameObject? _frame;

    public void Follow(GameObject? selected, Color color)
    {
        if (ReferenceEquals(_owner, selected) && (selected is null || _frame != null))
        {
            return;
        }
        Object.Destroy(_frame);
        (_owner, _frame) = (selected, null);
        if (selected == null || selected.transform is not RectTransform rect)
        {
            return;
        }
        _frame = new GameObject("Focus", typeof(RectTransform), typeof(LayoutElement), typeof(Image));
        _frame.GetComponent<LayoutElement>()!.ignoreLayout = true;
        var place = (RectTransform)_frame.transform;
        place.SetParent(rect, false);
        place.anchor = RectAnchor.Stretch;
        place.sizeDelta = new Vector2(2 * Margin, 2 * Margin);
        var image = _frame.GetComponent<Image>()!;
        image.shape = "line24";
        image.color = color;
        image.raycastTarget = false;
    }
}
