namespace Client.Presentation;

/// <summary>A level as the camera sees it: rectangles in the level's units, with x to the right.</summary>
public static class LevelAreas
{
    /// <summary>The visible part of the level.</summary>
    public static Rect VisibleArea =>
        Camera.main is { } camera ? Between(camera.ViewportToWorldPoint(Vector3.zero), camera.ViewportToWorldPoint(Vector3.one))
            : GetAreaAround(default, Vector2.one * 1e6f);

    /// <summary>Levels go along z, from right to left.</summary>
    public static Rect GetAreaAround(Vector3 middle, Vector2 size) => new(new Vector2(-middle.z, middle.y) - size / 2, size);

    /// <summary>The part of the level behind a rectangle on the screen, which is given in the element's coordinates.</summary>
    public static Rect GetCoveredArea(RectTransform element, Rect area)
    {
        if (Camera.main is not { } camera)
        {
            return default;
        }
        var canvasCamera = element.GetComponentInParent<Canvas>()?.rootCanvas?.worldCamera;
        return Between(ToLevel(area.min), ToLevel(area.max));

        Vector3 ToLevel(Vector2 corner) => camera.ScreenToWorldPoint(RectTransformUtility.WorldToScreenPoint(canvasCamera, element.TransformPoint(corner)));
    }

    private static Rect Between(Vector3 low, Vector3 high) => new(-low.z, low.y, low.z - high.z, high.y - low.y);
}
