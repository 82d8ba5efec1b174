namespace EngineApi.UI;

/// <summary>Maps values from 0 to 1 along one of four directions.</summary>
/// <param name="Code">The direction's number in the Direction enums of sliders and scroll bars.</param>
internal readonly record struct SlideDirection(int Code)
{
    public int axis => Code is 2 or 3 ? 1 : 0;

    public bool isReversed => Code is 1 or 3;

    /// <summary>Converts a fraction of the way from the left or the bottom to a value.</summary>
    public float ToFraction(float value) => isReversed ? 1 - value : value;

    /// <summary>Stretches a rectangle over a part of its parent along the direction, and over the whole parent across it.</summary>
    public void SetRange(RectTransform rect, float from, float to)
    {
        var (min, max) = (Vector2.zero, Vector2.one);
        min[axis] = isReversed ? 1 - to : from;
        max[axis] = isReversed ? 1 - from : to;
        (rect.anchorMin, rect.anchorMax) = (min, max);
    }

    /// <summary>The step that an arrow key makes: 1, -1, or 0 for keys across the direction.</summary>
    public int GetStep(EventSystems.MoveDirection direction)
    {
        var step = direction switch
        {
            EventSystems.MoveDirection.Left when axis == 0 => -1,
            EventSystems.MoveDirection.Right when axis == 0 => 1,
            EventSystems.MoveDirection.Down when axis == 1 => -1,
            EventSystems.MoveDirection.Up when axis == 1 => 1,
            _ => 0,
        };
        return isReversed ? -step : step;
    }

    /// <summary>Turns a control's rectangles from this direction to another.</summary>
    public void TurnLayoutTo(SlideDirection next, RectTransform rect)
    {
        if (next.axis != axis)
        {
            RectTransformUtility.FlipLayoutAxes(rect, keepPositioning: true, recursive: true);
        }
        if (next.isReversed != isReversed)
        {
            RectTransformUtility.FlipLayoutOnAxis(rect, next.axis, keepPositioning: true, recursive: true);
        }
    }
}
