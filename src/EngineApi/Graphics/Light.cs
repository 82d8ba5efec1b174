namespace EngineApi;

/// <summary>The sun of the scene: it shines along its forward axis. Without a light, the scene gets a warm one from the upper left front.</summary>
public sealed class Light : Behaviour
{
    /// <summary>The direction toward the light if a scene has none of its own. The side view looks along +x, with +z on the left.</summary>
    internal static Vector3 defaultDirection { get; } = new Vector3(-0.62f, 0.66f, 0.42f).normalized;

    public Color color { get; set; } = new Color32(255, 242, 220, 255);

    public float intensity { get; set; } = 1;

    /// <summary>The light of the sky, which brightens surfaces that face up, also in the shade.</summary>
    public Color fillColor { get; set; } = new Color32(169, 196, 255, 255);

    /// <summary>Surfaces in the shade are multiplied by this color.</summary>
    public Color shadeColor { get; set; } = new(0.7f, 0.6f, 0.77f);

    public bool shadows { get; set; } = true;

    private protected override void OnActivated() => RenderModule.current.lights.Add(this);

    private protected override void OnDeactivated() => RenderModule.current.lights.Remove(this);
}
