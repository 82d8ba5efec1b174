namespace Client.MapObjects;

/// <summary>The turning beams of a boss.</summary>
public sealed class Boss3RayLines : ScriptBehaviour
{
    private Boss3RayLineTag[] _beams = [];

    /// <summary>Shows and turns the beams; called in each frame while they are on.</summary>
    public void Run()
    {
        gameObject.SetActive(true);
        Array.ForEach(_beams, static beam => beam.Turn());
    }

    /// <summary>Hides the beams and sets them back to their first angle.</summary>
    public void Reset()
    {
        Array.ForEach(_beams, static beam => beam.Reset());
        gameObject.SetActive(false);
    }

    protected override void Awake() => _beams = GetComponentsInChildren<Boss3RayLineTag>(true);
}
