namespace Client.Cameras;

/// <summary>
/// A halo over a dark surface, which hides the level during a <see cref="CloseUp"/>, except for scenery in its foreground. The surface is larger than any
/// view and only fades, so that its edges are never seen.
/// </summary>
public sealed class CloseUpBackdrop : ScriptBehaviour
{
    /// <summary>Degrees in a real second.</summary>
    private const float RotationSpeed = 14;

    /// <summary>Above 1, so that the backdrop is opaque before the camera has zoomed in, and still is when it begins to zoom out.</summary>
    private const float FadeFactor = 1.6f;

    private readonly Material _material = new();

    public GameObject? halo;

    protected override void Awake()
    {
        foreach (var part in GetComponentsInChildren<Renderer>(true))
        {
            part.sharedMaterial = _material;
        }
        Show();
    }

    protected override void LateUpdate() => Show();

    private void Show()
    {
        _material.color = Color.white with { a = Math.Min(1, FadeFactor * (CloseUp.ins.Alive()?.Progress ?? 0)) };
        halo.Alive()?.transform.localRotation = Quaternion.Euler((float)(Time.unscaledTime * RotationSpeed % 360), 0, 0);
    }
}
