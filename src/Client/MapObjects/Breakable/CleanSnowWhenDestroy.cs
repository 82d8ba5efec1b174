namespace Client.MapObjects;

/// <summary>Removes the snow on a wall when the first piece breaks out.</summary>
public sealed class CleanSnowWhenDestroy : ScriptBehaviour
{
    public GameObject? SnowToDestroy;

    public void DestroyThis()
    {
        Destroy(SnowToDestroy);
        Destroy(this);
    }
}
