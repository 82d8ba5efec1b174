namespace Client.MapObjects;

/// <summary>The turning beams of a boss.</summary>
public sealed class Boss3RayLines : ScriptBehaviour
{
    private Boss3RayLineTag[] _tags = [];

    /// <summary>Shows and turns the beams; called in each frame of the attack.</summary>
    public void Run()
    {
        gameObject.SetActive(true);
        Array.ForEach(_tags, static beam => beam.Turn());
    }

    /// <summary>Hides the beams and sets them back to their first angle.</summary>
    public void Reset()
    {
        Array.ForEach(_tags, static beam => beam.Reset());
        gameObject.SetActive(false);
    }

    protected override void Awake() => _tags = GetComponentsInChildren<Boss3RayLineTag>(true);
}
