namespace EngineApi;

/// <summary>Named layers of sprites, lines and canvases: later ones are drawn above earlier ones, whatever their sorting order.</summary>
public static class SortingLayer
{
    private static readonly List<string> s_names = ["Default"];

    /// <summary>The layer of that name; a new one is put on top.</summary>
    public static int NameToID(string? name)
    {
        if (string.IsNullOrEmpty(name))
        {
            return 0;
        }
        var id = s_names.IndexOf(name);
        if (id < 0)
        {
            id = s_names.Count;
            s_names.Add(name);
        }
        return id;
    }

    public static string IDToName(int id) => id >= 0 && id < s_names.Count ? s_names[id] : "";
}
