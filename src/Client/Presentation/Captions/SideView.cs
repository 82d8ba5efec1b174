namespace Client.Presentation;

/// <summary>A level as the camera sees it: rectangles in its units, of which x is to the right.</summary>
public static class SideView
{
    /// <summary>The visible part of the level.</summary>
    public static Rect VisibleArea =>
        Camera.main is { } level ? Between(level.ViewportToWorldPoint(Vector3.zero), level.ViewportToWorldPoint(Vector3.one)) : Around(default, Vector2.one * 1e6f);

    /// <summary>Levels go along z, from right to left.</summary>
    public static Rect Around(Vector3 middle, Vector2 size) => new(new Vector2(-middle.z, middle.y) - size / 2, size);

    /// <summary>The part of the level that an area of a screen element covers.</summary>
    public static Rect Behind(RectTransform part, Rect area)
    {
        if (Camera.main is not { } level)
        {
            return default;
        }
        var screen = part.GetComponentInParent<Canvas>()?.rootCanvas?.worldCamera;
        return Between(At(area.min), At(area.max));

        Vector3 At(Vector2 corner) => level.ScreenToWorldPoint(RectTransformUtility.WorldToScreenPoint(screen, part.TransformPoint(corner)));
    }

    private static Rect Between(Vector3 low, Vector3 high) => new(-low.z, low.y, low.z - high.z, high.y - low.y);
}
