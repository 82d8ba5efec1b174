namespace Client.Presentation;

/// <summary>Makes all particle systems of an effect larger or smaller together.</summary>
public sealed class ParticleScale : ScriptBehaviour
{
    private readonly List<ScaleData> _initialScales = [];

    public float scale = 1;

    private readonly record struct ScaleData(Transform transform, Vector3 beginScale);

    /// <summary>Sets the size of the whole effect, relative to the original one.</summary>
    public void ScaleTo(float scale)
    {
        this.scale = scale;
        foreach (var (part, begin) in _initialScales)
        {
            if (part != null)
            {
                part.localScale = begin * scale;
            }
        }
    }

    protected override void Awake()
    {
        foreach (var system in GetComponentsInChildren<ParticleSystem>(true))
        {
            _initialScales.Add(new ScaleData(system.transform, system.transform.localScale));
        }
    }

    protected override void Start() => ScaleTo(scale);
}
