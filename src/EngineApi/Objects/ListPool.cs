namespace EngineApi;

/// <summary>A pool of lists for temporary use on the main thread, so that searches need no allocation.</summary>
internal static class ListPool<T>
{
    private static readonly Stack<List<T>> s_idle = new();

    public static List<T> Rent() => s_idle.TryPop(out var list) ? list : [];

    public static void Return(List<T> list)
    {
        list.Clear();
        s_idle.Push(list);
    }
}
