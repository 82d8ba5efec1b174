/*
 * Awake records the local scale of each particle system below the object, inactive ones included,
 * and Start multiplies these recorded scales by one common factor; effects added later keep their
 * own size.
 */
namespace Client.Ui;

/// <summary>Shrinks the effects among its children when the screen is narrower than the design.</summary>
public sealed class UIParticleScale : ScriptBehaviour
{
    private const float DesignAspect = 1.775f;

    private readonly List<ScaleData> _originalScales = [];

    private readonly record struct ScaleData(Transform Transform, Vector3 OriginalScale);

    protected override void Awake()
    {
        foreach (var particles in GetComponentsInChildren<ParticleSystem>(true))
        {
            _originalScales.Add(new ScaleData(particles.transform, particles.transform.localScale));
        }
    }

    protected override void Start()
    {
        // The cap of 1 leaves wider screens unchanged; 1024 x 768 gives 1.333 / 1.775, about 0.75.
        var scale = Math.Min(1, (float)Screen.width / Screen.height / DesignAspect);
        foreach (var (target, originalScale) in _originalScales)
        {
            if (target != null)
            {
                target.localScale = originalScale * scale;
            }
        }
    }
}
