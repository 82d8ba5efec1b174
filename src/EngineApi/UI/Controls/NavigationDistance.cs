namespace EngineApi.UI;

/// <summary>
/// Finds the control that looks like the next one in a direction. People read in rows: up and down lead to another row, left and right stay in one.
/// </summary>
internal readonly struct NavigationDistance
{
    /// <summary>To the left and right, a control that is off the line by more than so many times its distance isn't beside this one.</summary>
    private const float Slant = 2;

    private readonly RectTransform _own;
    private readonly ScrollRect? _list;
    private readonly Vector3 _direction;
    private readonly Vector3 _side;
    private readonly Vector3 _edge;
    private readonly bool _isSideways;

    public NavigationDistance(RectTransform own, Vector3 direction)
    {
        (_own, _list, _direction) = (own, own.GetComponentInParent<ScrollRect>(), direction);
        _side = Vector3.Cross(direction, own.forward);
        _edge = own.TransformPoint(PointOnEdge(own, Quaternion.Inverse(own.rotation) * direction));
        _isSideways = MathF.Abs(direction.x) > MathF.Abs(direction.y);
    }

    /// <summary>Higher is better; 0 if the other control isn't in that direction.</summary>
    public float Rate(RectTransform other)
    {
        var way = other.TransformPoint(other.rect.center) - _edge;
        var ahead = Vector3.Dot(_direction, way);
        if (ahead <= 0 || IsScrolledAway(other))
        {
            return 0;
        }
        var aside = (way - _direction * ahead).magnitude;
        var gap = Math.Max(0, aside - HalfWidth(_own, _side) - HalfWidth(other, _side));
        var near = ahead - HalfWidth(other, _direction);
        if (_list is not null && other.IsChildOf(_list.transform))
        {
            // Arrows leave a list only at its ends and skip none of its rows, wherever their buttons are. Its scroll bar is never reached: the rows move it.
            var isRow = _list.content is { } rows && other.IsChildOf(rows);
            return !isRow || gap > 0 && (_isSideways || near <= 0) ? 0 : 1 + 1 / (1 + ahead + aside / 20);
        }
        if (gap > 0 && (_isSideways ? gap > Slant * near : near <= 0))
        {
            return 0;
        }
        // The nearest one straight ahead is best; what isn't in line with this control counts as much further away.
        near = Math.Max(1, near);
        var off = 3 * gap + 0.3f * aside;
        return near / (near * near + off * off);
    }

    /// <summary>Arrows reach rows that are scrolled out of view only from within the same list.</summary>
    private bool IsScrolledAway(RectTransform other) =>
        other.GetComponentInParent<ScrollRect>() is { } list && !_own.IsChildOf(list.transform) && !list.Shows(other);

    private static float HalfWidth(RectTransform rect, Vector3 along)
    {
        var half = rect.rect.size / 2;
        return MathF.Abs(Vector3.Dot(along, rect.TransformVector(new(half.x, 0)))) + MathF.Abs(Vector3.Dot(along, rect.TransformVector(new(0, half.y))));
    }

    private static Vector3 PointOnEdge(RectTransform rect, Vector2 direction)
    {
        if (direction != Vector2.zero)
        {
            direction /= Math.Max(MathF.Abs(direction.x), MathF.Abs(direction.y));
        }
        return rect.rect.center + Vector2.Scale(rect.rect.size, direction * 0.5f);
    }
}
