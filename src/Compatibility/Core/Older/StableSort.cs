namespace Client.Core.Older;

/// <summary>Sorts a list in its place; what the comparer ranks highest comes first.</summary>
public static class StableSort
{
    public static void Sort<T>(IList<T> list, IComparer<T> comparer)
    {
        var i = 0;
        foreach (var item in list.OrderDescending(comparer).ToArray())
        {
            list[i++] = item;
        }
    }
}
