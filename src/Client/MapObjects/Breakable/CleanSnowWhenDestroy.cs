namespace Client.MapObjects;

/// <summary>Removes the snow from a wall when the first part of the wall breaks out.</summary>
public sealed class CleanSnowWhenDestroy : ScriptBehaviour
{
    public GameObject? SnowToDestroy;

    /// <summary>Removes the snow, and then itself; the wall stays.</summary>
    public void DestroyThis()
    {
        Destroy(SnowToDestroy);
        Destroy(this);
    }
}
