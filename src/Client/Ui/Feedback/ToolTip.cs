/*
 * Measures in unscaled time how long the pointer has rested on a control, then shows a bubble that
 * all instances share through a static field. Entering stores the time, Update compares it with
 * the delay, and Show fills, measures and places the bubble. Leaving, pressing or disabling resets
 * the time and hides the bubble.
 */
using Client.Core;
using EngineApi.EventSystems;
using EngineApi.UI;

namespace Client.Ui;

/// <summary>Explains a control when the mouse rests on it.</summary>
public sealed class ToolTip : ScriptBehaviour, IPointerEnterHandler, IPointerExitHandler, IPointerDownHandler
{
    private const float Delay = 0.35f;
    private const float Gap = 10;

    private static GameObject? s_tooltip;

    public string text = "";

    /// <summary>A second line, smaller.</summary>
    public string more = "";

    /// <summary>
    /// Infinity means that nothing is awaited: the elapsed time is then negative infinity, which
    /// never reaches Delay.
    /// </summary>
    private double _hoveredSince = double.PositiveInfinity;

    public void OnPointerEnter(PointerEventData eventData) => _hoveredSince = Time.unscaledTime;

    public void OnPointerExit(PointerEventData eventData) => Hide();

    public void OnPointerDown(PointerEventData eventData) => Hide();

    protected override void Update()
    {
        if (Time.unscaledTime - _hoveredSince >= Delay)
        {
            // Ends the wait, so that Show runs once per hover and not in each later frame.
            _hoveredSince = float.PositiveInfinity;
            Show();
        }
    }

    protected override void OnDisable() => Hide();

    private void Hide()
    {
        _hoveredSince = float.PositiveInfinity;
        if (s_tooltip != null && s_tooltip.activeSelf)
        {
            s_tooltip.SetActive(false);
        }
    }

    private void Show()
    {
        if (text.Length == 0 || GetComponentInParent<Canvas>()?.rootCanvas?.transform is not RectTransform canvas)
        {
            return;
        }
        if (s_tooltip == null)
        {
            s_tooltip = Template.Load("UI/tip.template").Instantiate();
        }
        s_tooltip.transform.SetParent(canvas, false);
        s_tooltip.transform.SetAsLastSibling();
        s_tooltip.SetActive(true);
        s_tooltip.transform.Find("Text")!.GetComponent<Text>()!.text = Language.Translate(text);
        var second = s_tooltip.transform.Find("More")!;
        second.gameObject.SetActive(more.Length > 0);
        second.GetComponent<Text>()!.text = Language.Translate(more);
        var bubble = (RectTransform)s_tooltip.transform;
        // The bubble's size depends on the texts just set, and SetPosition reads it right away.
        LayoutRebuilder.ForceRebuildLayoutImmediate(bubble);
        SetPosition(bubble, canvas);
    }

    /// <summary>Above the control, or below it near the upper edge of the screen, and never beyond the sides.</summary>
    private void SetPosition(RectTransform bubble, RectTransform canvas)
    {
        var corners = new Vector3[4];
        ((RectTransform)transform).GetWorldCorners(corners);
        var (low, high) = (canvas.InverseTransformPoint(corners[0]), canvas.InverseTransformPoint(corners[2]));
        var half = bubble.rect.size / 2;
        // With the canvas top at 300, a bubble 40 high and a control from 230 to 270, 270 + 10 +
        // 40 exceeds 300, so the middle goes to 230 - 10 - 20 = 200.
        var y = high.y + Gap + 2 * half.y > canvas.rect.yMax ? low.y - Gap - half.y : high.y + Gap + half.y;
        // Math.Clamp throws if its minimum exceeds its maximum, so the bubble must fit the canvas
        // width with a Gap on both sides.
        bubble.localPosition = new Vector3(Math.Clamp((low.x + high.x) / 2, canvas.rect.xMin + half.x + Gap, canvas.rect.xMax - half.x - Gap), y, 0);
    }
}
