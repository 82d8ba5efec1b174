namespace Client.MapObjects;

/// <summary>The beams of a boss, which turn for as long as they show.</summary>
public sealed class Boss3RayLines : ScriptBehaviour
{
    private Boss3RayLineTag[] _tags = [];

    /// <summary>One frame of light.</summary>
    public void Run()
    {
        gameObject.SetActive(true);
        Array.ForEach(_tags, static beam => beam.Turn());
    }

    /// <summary>They go out and begin anew next time.</summary>
    public void Reset()
    {
        Array.ForEach(_tags, static beam => beam.Reset());
        gameObject.SetActive(false);
    }

    protected override void Awake() => _tags = GetComponentsInChildren<Boss3RayLineTag>(true);
}
