using Client.Core;

namespace Client.Cameras;

/// <summary>Darkens the stage and lets a halo shine before it while a close-up lasts.</summary>
public sealed class Glory : ScriptBehaviour
{
    /// <summary>Degrees in a real second.</summary>
    private const float TurningSpeed = 14;

    public SpriteRenderer? dark;
    public GameObject? halo;

    private Color _darkness;

    protected override void Awake()
    {
        _darkness = dark.Alive()?.color ?? default;
        Show();
    }

    protected override void LateUpdate() => Show();

    private void Show()
    {
        var nearness = CloseUp.ins.Alive()?.Nearness ?? 0;
        dark.Alive()?.color = _darkness with { a = _darkness.a * nearness };
        if (halo != null)
        {
            halo.SetActive(nearness > 0);
            halo.transform.localScale = Vector3.one * Easing.Evaluate(Ease.OutBack, nearness);
            halo.transform.localRotation = Quaternion.Euler(Time.unscaledTime * TurningSpeed, 0, 0);
        }
    }
}
