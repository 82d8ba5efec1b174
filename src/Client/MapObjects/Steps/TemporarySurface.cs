namespace Client.MapObjects;

/// <summary>Marks an object on which one can stand only for a time, and tells when it is about to disappear.</summary>
public sealed class TemporarySurface : ScriptBehaviour
{
    public bool IsAboutToVanish { get; private set; }

    public static void Tell(GameObject thing, bool goesSoon)
    {
        var mark = thing.GetComponent<TemporarySurface>();
        if (mark != null || goesSoon)
        {
            (mark ?? thing.AddComponent<TemporarySurface>()).IsAboutToVanish = goesSoon;
        }
    }
}
