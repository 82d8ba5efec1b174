namespace EngineApi.UI;

/// <summary>
/// Rates how well other controls suit as the next one in a direction. People read in rows: up and down lead to another row, left and right rather stay in one.
/// </summary>
internal readonly struct FocusCandidateRating
{
    /// <summary>Left and right only lead to controls whose vertical gap is at most this many times the horizontal one.</summary>
    private const float MaxSlope = 2;

    private readonly RectTransform _origin;
    private readonly ScrollRect? _list;
    private readonly Vector3 _direction;
    private readonly Vector3 _side;
    private readonly Vector3 _edge;
    private readonly bool _isHorizontal;

    public FocusCandidateRating(RectTransform origin, Vector3 direction)
    {
        (_origin, _list, _direction) = (origin, origin.GetComponentInParent<ScrollRect>(), direction);
        _side = Vector3.Cross(direction, origin.forward);
        _edge = origin.TransformPoint(GetEdgePoint(origin, Quaternion.Inverse(origin.rotation) * direction));
        _isHorizontal = MathF.Abs(direction.x) > MathF.Abs(direction.y);
    }

    /// <summary>Higher is better; 0 if this direction doesn't lead to the other control.</summary>
    public float GetRating(RectTransform other)
    {
        var offset = other.TransformPoint(other.rect.center) - _edge;
        var forwardDistance = Vector3.Dot(_direction, offset);
        if (forwardDistance <= 0 || IsScrolledOutOfView(other))
        {
            return 0;
        }
        var sideDistance = (offset - _direction * forwardDistance).magnitude;
        var sideGap = Math.Max(0, sideDistance - GetHalfExtent(_origin, _side) - GetHalfExtent(other, _side));
        var edgeDistance = forwardDistance - GetHalfExtent(other, _direction);
        if (_list is not null && other.IsChildOf(_list.transform))
        {
            // Arrow keys stay in a list that goes on in their direction, wherever a row's buttons are. They skip the scroll bar, since the list scrolls along.
            var isInRow = _list.content is { } rows && other.IsChildOf(rows);
            return !isInRow || sideGap > 0 && (_isHorizontal || edgeDistance <= 0) ? 0 : 1 + 1 / (1 + forwardDistance + sideDistance / 20);
        }
        if (sideGap > 0 && (_isHorizontal ? sideGap > MaxSlope * edgeDistance : edgeDistance <= 0))
        {
            return 0;
        }
        // The nearest control straight ahead is best; others count as if they were further away.
        edgeDistance = Math.Max(1, edgeDistance);
        var sidePenalty = 3 * sideGap + 0.3f * sideDistance;
        return edgeDistance / (edgeDistance * edgeDistance + sidePenalty * sidePenalty);
    }

    /// <summary>Arrow keys reach rows that are scrolled out of view only from within the same list.</summary>
    private bool IsScrolledOutOfView(RectTransform other) =>
        other.GetComponentInParent<ScrollRect>() is { } list && !_origin.IsChildOf(list.transform) && !list.IsVisible(other);

    private static float GetHalfExtent(RectTransform rect, Vector3 along)
    {
        var half = rect.rect.size / 2;
        return MathF.Abs(Vector3.Dot(along, rect.TransformVector(new(half.x, 0)))) + MathF.Abs(Vector3.Dot(along, rect.TransformVector(new(0, half.y))));
    }

    private static Vector3 GetEdgePoint(RectTransform rect, Vector2 direction)
    {
        if (direction != Vector2.zero)
        {
            direction /= Math.Max(MathF.Abs(direction.x), MathF.Abs(direction.y));
        }
        return rect.rect.center + Vector2.Scale(rect.rect.size, direction * 0.5f);
    }
}
