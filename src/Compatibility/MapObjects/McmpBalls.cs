using System.Collections;

namespace Client.MapObjects;

/// <summary>Claims that each ball comes before every other. That isn't an order, so don't sort with it.</summary>
public sealed class McmpBalls : IComparer
{
    public int Compare(object? x, object? y) => -1;
}
