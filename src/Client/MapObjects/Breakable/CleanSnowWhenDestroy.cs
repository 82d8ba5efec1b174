namespace Client.MapObjects;

/// <summary>Snow on a wall that goes with the first hit.</summary>
public sealed class CleanSnowWhenDestroy : ScriptBehaviour
{
    public GameObject? SnowToDestroy;

    public void DestroyThis()
    {
        Destroy(SnowToDestroy);
        Destroy(this);
    }
}
