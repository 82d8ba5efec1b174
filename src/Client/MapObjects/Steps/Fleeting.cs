namespace Client.MapObjects;

/// <summary>Marks what can be stood on as long as it lasts, and tells when it is about to go.</summary>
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
