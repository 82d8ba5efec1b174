using Client.Cameras;

namespace Client.Hud;

/// <summary>The big words stand above a winner who is shown, or below where that would cover the crown.</summary>
public sealed class WinnerBanner : ScriptBehaviour
{
    private const float Lower = 330;

    private float _usual;

    protected override void Start() => _usual = ((RectTransform)transform).anchoredPosition.y;

    protected override void LateUpdate()
    {
        var area = (RectTransform)transform;
        var height = CloseUp.ins is { IsHigh: true } ? _usual - Lower : _usual;
        if (area.anchoredPosition.y != height)
        {
            area.anchoredPosition = area.anchoredPosition with { y = height };
        }
    }
}
