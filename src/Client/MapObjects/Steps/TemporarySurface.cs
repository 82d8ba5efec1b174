namespace Client.MapObjects;

/// <summary>Marks an object that fighters can stand on only for a time, and knows whether it is about to disappear.</summary>
public sealed class TemporarySurface : ScriptBehaviour
{
    public bool IsAboutToVanish { get; private set; }

    public static void SetAboutToVanish(GameObject surface, bool isVanishing)
    {
        var mark = surface.GetComponent<TemporarySurface>();
        if (mark != null || isVanishing)
        {
            (mark ?? surface.AddComponent<TemporarySurface>()).IsAboutToVanish = isVanishing;
        }
    }
}
