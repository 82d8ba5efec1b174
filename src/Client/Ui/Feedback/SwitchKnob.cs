/*
 * Keeps the knob on the side that matches the Toggle on the same object: it is placed at once on
 * enabling, then slid by a tween at each change of value.
 */
using EngineApi.EventSystems;
using EngineApi.UI;

namespace Client.Ui;

/// <summary>Slides the knob of a switch to the side of its state.</summary>
public sealed class SwitchKnob : UIBehaviour
{
    private const float SlideDuration = 0.14f;

    public RectTransform? knob { get; set; }

    protected override void OnEnable()
    {
        var toggle = GetComponent<Toggle>()!;
        toggle.onValueChanged!.AddListener(Slide);
        SetPosition(toggle.isOn ? 1 : 0);
    }

    protected override void OnDisable() => GetComponent<Toggle>()?.onValueChanged?.RemoveListener(Slide);

    private void Slide(bool isOn)
    {
        Tween.Kill(this);
        Tween.To(() => knob!.anchorMin.x, SetPosition, isOn ? 1 : 0, SlideDuration).SetTarget(this).SetEase(Ease.OutBack).SetUnscaled();
    }

    private void SetPosition(float side)
    {
        if (knob != null)
        {
            // Keeps the knob 2 units inside its edge: side 0 gives 2, 0.5 gives 0 and 1 gives -2.
            // It is clamped, so an OutBack overshoot moves the anchors but not this inset.
            var inward = 2 * (0.5f - Mathf.Clamp01(side));
            (knob.anchorMin, knob.anchorMax, knob.pivot) = (new Vector2(side, 0.5f), new Vector2(side, 0.5f), new Vector2(side, 0.5f));
            knob.anchoredPosition = new Vector2(2 * inward, 0);
        }
    }
}
