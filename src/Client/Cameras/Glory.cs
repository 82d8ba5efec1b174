namespace Client.Cameras;

/// <summary>
/// Hides the level behind a dark backdrop and a halo during a close-up. It is larger than any view and only fades, so that its edges are never seen.
/// </summary>
public sealed class Glory : ScriptBehaviour
{
    /// <summary>Degrees in a real second.</summary>
    private const float TurningSpeed = 14;

    /// <summary>Makes the backdrop opaque before the camera has zoomed in, and lets it fade when the view is almost back.</summary>
    private const float Haste = 1.6f;

    private readonly Material _look = new();

    public GameObject? halo;

    protected override void Awake()
    {
        foreach (var part in GetComponentsInChildren<Renderer>(true))
        {
            part.sharedMaterial = _look;
        }
        Show();
    }

    protected override void LateUpdate() => Show();

    private void Show()
    {
        _look.color = Color.white with { a = Math.Min(1, Haste * (CloseUp.ins.Alive()?.Nearness ?? 0)) };
        halo.Alive()?.transform.localRotation = Quaternion.Euler((float)(Time.unscaledTime * TurningSpeed % 360), 0, 0);
    }
}
