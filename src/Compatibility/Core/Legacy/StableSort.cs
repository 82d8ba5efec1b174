namespace Client.Core.Legacy;

/// <summary>Sorts a list in place, in descending order.</summary>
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
