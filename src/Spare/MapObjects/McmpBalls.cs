using System.Collections;

namespace Client.MapObjects;

/// <summary>Every ball comes before every other. That is no order: don't sort by it.</summary>
public sealed class McmpBalls : IComparer
{
    public int Compare(object? x, object? y) => -1;
}
