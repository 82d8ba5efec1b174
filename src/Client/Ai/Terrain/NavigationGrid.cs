using System.Runtime.InteropServices;

namespace Client.Ai;

/// <summary>The level seen from the side, divided into narrow columns that hold ground, walls and deadly objects.</summary>
public sealed class NavigationGrid(float from, float to)
{
    public const float ColumnWidth = 0.5f;

    /// <summary>The free height above the ground that a fighter needs.</summary>
    private const float Headroom = 1.7f;

    /// <summary>Smaller gaps between two objects are ignored.</summary>
    private const float MaxGap = 0.1f;

    private readonly List<ColumnSpan>[] _columns = [.. Enumerable.Range(0, CountColumns(from, to)).Select(static _ => new List<ColumnSpan>())];

    /// <summary>The value of <see cref="ChangeCount"/> after the last change of each column.</summary>
    private readonly int[] _lastChanges = new int[CountColumns(from, to)];
    private readonly List<ColumnSpan> _previousSpans = [];

    public int ColumnCount => _columns.Length;

    /// <summary>The total number of changes of columns.</summary>
    public int ChangeCount { get; private set; }

    /// <summary>The spans of a column from the top down; empty outside of the level.</summary>
    public ReadOnlySpan<ColumnSpan> this[int column] =>
        (uint)column < (uint)_columns.Length ? CollectionsMarshal.AsSpan(_columns[column]) : [];

    public int ColumnAt(float z) => (int)MathF.Round((z - from) / ColumnWidth);

    /// <summary>The middle of a column.</summary>
    public float GetColumnCenter(int column) => from + column * ColumnWidth;

    /// <summary>Replaces the contents of a column. Objects that touch or overlap are merged if both are deadly, or neither is.</summary>
    public void Set(int column, Span<ColumnSpan> spans)
    {
        spans.Sort(static (a, b) => b.Top.CompareTo(a.Top));
        var columnSpans = _columns[column];
        _previousSpans.Clear();
        _previousSpans.AddRange(columnSpans);
        columnSpans.Clear();
        foreach (var span in spans)
        {
            if (columnSpans.Count > 0 && columnSpans[^1] is var above && above.IsDeadly == span.IsDeadly && span.Top > above.Bottom - MaxGap)
            {
                columnSpans[^1] = above with { Bottom = Math.Min(above.Bottom, span.Bottom) };
            }
            else
            {
                columnSpans.Add(span);
            }
        }
        if (!this[column].SequenceEqual(CollectionsMarshal.AsSpan(_previousSpans)))
        {
            _lastChanges[column] = ++ChangeCount;
        }
    }

    /// <summary>Whether a column, or one near it, has changed since <see cref="ChangeCount"/> had this value.</summary>
    public bool HasChanged(int column, int maxDistance, int since)
    {
        for (var i = Math.Max(0, column - maxDistance); i <= Math.Min(ColumnCount - 1, column + maxDistance); i++)
        {
            if (_lastChanges[i] > since)
            {
                return true;
            }
        }
        return false;
    }

    /// <summary>Whether a fighter can stand on a span: it is ground, with enough headroom and nothing deadly right beside the fighter.</summary>
    /// <param name="isStandingThere">Whether the fighter already stands there: ground that is about to vanish still counts then.</param>
    public bool IsStandable(int column, int index, bool isStandingThere = false)
    {
        var spans = this[column];
        var top = spans[index].Top;
        return (spans[index].Kind == SpanKind.Ground || isStandingThere && spans[index].Kind == SpanKind.Vanishing)
            && (index == 0 || spans[index - 1].Bottom > top + Headroom)
            && !IsDeadlyAt(column - 1, top) && !IsDeadlyAt(column + 1, top);
    }

    /// <summary>The highest foothold in a column up to a height; null if there is none, or if a deadly object lies between it and that height.</summary>
    public Foothold? FindGroundBelow(int column, float height, bool isStandingThere = false)
    {
        var spans = this[column];
        for (var i = 0; i < spans.Length; i++)
        {
            if (spans[i].Top > height)
            {
                continue;
            }
            if (spans[i].IsDeadly)
            {
                return null;
            }
            if (IsStandable(column, i, isStandingThere))
            {
                return new Foothold(column, spans[i].Top);
            }
        }
        return null;
    }

    /// <summary>The foothold up to a height that is horizontally nearest to a column.</summary>
    public Foothold? FindNearestGround(int column, float height)
    {
        for (var distance = 0; distance < ColumnCount + Math.Max(-column, column - ColumnCount); distance++)
        {
            if ((FindGroundBelow(column - distance, height) ?? FindGroundBelow(column + distance, height)) is { } ground)
            {
                return ground;
            }
        }
        return null;
    }

    private static int CountColumns(float from, float to) => (int)((to - from) / ColumnWidth) + 1;

    private bool IsDeadlyAt(int column, float height)
    {
        foreach (var span in this[column])
        {
            if (span.IsDeadly && span.Top > height && span.Bottom < height + Headroom)
            {
                return true;
            }
        }
        return false;
    }

    /// <summary>The foothold in a column at about this height; null if there is none.</summary>
    public Foothold? FindGroundAt(int column, float height, float tolerance) =>
        FindGroundBelow(column, height + tolerance) is { } ground && ground.Height >= height - tolerance ? ground : null;
}
