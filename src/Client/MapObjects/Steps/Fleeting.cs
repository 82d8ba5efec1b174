namespace Client.MapObjects;

/// <summary>Marks an object on which one can stand only for a time, and tells when it is about to disappear.</summary>
public sealed class Fleeting : ScriptBehaviour
{
    public bool GoesSoon { get; private set; }

    public static void Tell(GameObject thing, bool goesSoon)
    {
        var mark = thing.GetComponent<Fleeting>();
        if (mark != null || goesSoon)
        {
            (mark ?? thing.AddComponent<Fleeting>()).GoesSoon = goesSoon;
        }
    }
}
