namespace EngineApi;

/// <summary>From the screen to rectangles and back.</summary>
public static class RectTransformUtility
{
    /// <summary>The point of the rectangle's plane under a screen point, in its own space. Without a camera the world is in pixels.</summary>
    public static bool ScreenPointToLocalPointInRectangle(RectTransform rect, Vector2 screenPoint, Camera? cam, out Vector2 localPoint)
    {
        localPoint = Vector2.zero;
        if (!ScreenPointToWorldPointInRectangle(rect, screenPoint, cam, out var world))
        {
            return false;
        }
        localPoint = rect.InverseTransformPoint(world);
        return true;
    }

    public static bool ScreenPointToWorldPointInRectangle(RectTransform rect, Vector2 screenPoint, Camera? cam, out Vector3 worldPoint)
    {
        var ray = cam == null
            ? new Ray(new Vector3(screenPoint.x, screenPoint.y, -100), Vector3.forward)
            : cam.ScreenPointToRay(screenPoint);
        var normal = rect.rotation * Vector3.forward;
        worldPoint = default;
        var along = Vector3.Dot(ray.direction, normal);
        if (MathF.Abs(along) < 1e-6f)
        {
            return false;
        }
        var distance = Vector3.Dot(rect.position - ray.origin, normal) / along;
        worldPoint = ray.origin + ray.direction * distance;
        return distance >= 0 || cam == null;
    }

    public static bool RectangleContainsScreenPoint(RectTransform rect, Vector2 screenPoint) => RectangleContainsScreenPoint(rect, screenPoint, null);

    public static bool RectangleContainsScreenPoint(RectTransform rect, Vector2 screenPoint, Camera? cam) =>
        ScreenPointToLocalPointInRectangle(rect, screenPoint, cam, out var local) && rect.rect.Contains(local);

    public static Vector2 WorldToScreenPoint(Camera? cam, Vector3 worldPoint) => cam == null ? worldPoint : cam.WorldToScreenPoint(worldPoint);

    public static Vector2 PixelAdjustPoint(Vector2 point, Transform elementTransform, Canvas? canvas)
    {
        if (canvas is not { pixelPerfect: true, renderMode: RenderMode.ScreenSpaceOverlay })
        {
            return point;
        }
        var place = elementTransform.TransformPoint(point);
        return elementTransform.InverseTransformPoint(new Vector3(MathF.Round(place.x), MathF.Round(place.y), place.z));
    }

    public static Rect PixelAdjustRect(RectTransform rectTransform, Canvas? canvas)
    {
        var rect = rectTransform.rect;
        if (canvas is not { pixelPerfect: true })
        {
            return rect;
        }
        var min = PixelAdjustPoint(rect.min, rectTransform, canvas);
        return new Rect(min, PixelAdjustPoint(rect.max, rectTransform, canvas) - min);
    }
}
