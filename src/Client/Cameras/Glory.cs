namespace Client.Cameras;

/// <summary>Hides the stage behind dusk and a halo while a close-up lasts. It reaches farther than any view and only fades, so that nobody sees it end.</summary>
public sealed class Glory : ScriptBehaviour
{
    /// <summary>Degrees in a real second.</summary>
    private const float TurningSpeed = 14;

    /// <summary>It is thick before the view has come near, and thins out when the view is almost back.</summary>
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
