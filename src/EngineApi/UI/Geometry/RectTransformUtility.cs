/*
 * Carries points between the screen, the world and a rectangle's own space, and mirrors or swaps
 * layouts. Hit tests follow one path: RectangleContainsScreenPoint asks for the local point, which
 * is made from the world point where a ray through the screen point meets the rectangle's plane. A
 * null camera means that world units are screen pixels. The pixel methods start from local points,
 * round them in the world and convert them back. The flip methods write through the properties of
 * RectTransform, so that sizes and positions are recalculated.
 */
namespace EngineApi;

/// <summary>Converts between screen points and rectangles.</summary>
public static class RectTransformUtility
{
    /// <summary>Projects a screen point onto the rectangle's plane, in its own space. Without a camera, world positions are pixels.</summary>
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
        // Without a camera the ray runs straight along z, so x and y of the hit are the pixel
        // itself, however the plane is tilted.
        var ray = cam == null
            ? new Ray(new Vector3(screenPoint.x, screenPoint.y, -100), Vector3.forward)
            : cam.ScreenPointToRay(screenPoint);
        var normal = rect.rotation * Vector3.forward;
        worldPoint = default;
        var along = Vector3.Dot(ray.direction, normal);
        // The ray is parallel to the plane: there is no single hit, and the division below would
        // give a huge or infinite distance.
        if (MathF.Abs(along) < 1e-6f)
        {
            return false;
        }
        var distance = Vector3.Dot(rect.position - ray.origin, normal) / along;
        worldPoint = ray.origin + ray.direction * distance;
        // With a camera, a plane behind the ray's start is no hit. Without one, the start at z =
        // -100 is arbitrary: an unrotated rectangle at z = -150 gives the distance -50 and still
        // counts.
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
        var worldPosition = elementTransform.TransformPoint(point);
        return elementTransform.InverseTransformPoint(new Vector3(MathF.Round(worldPosition.x), MathF.Round(worldPosition.y), worldPosition.z));
    }

    public static Rect PixelAdjustRect(RectTransform rectTransform, Canvas? canvas)
    {
        var rect = rectTransform.rect;
        if (canvas is not { pixelPerfect: true })
        {
            return rect;
        }
        // Both corners are rounded on their own, so the size can change too: world edges at 10.4
        // and 20.6 become 10 and 21, and the width grows from 10.2 to 11.
        var min = PixelAdjustPoint(rect.min, rectTransform, canvas);
        return new Rect(min, PixelAdjustPoint(rect.max, rectTransform, canvas) - min);
    }

    /// <summary>Mirrors the pivot and, unless the position is kept, the anchors: left to right (axis 0) or top to bottom.</summary>
    public static void FlipLayoutOnAxis(RectTransform rect, int axis, bool keepPositioning, bool recursive)
    {
        if (recursive)
        {
            // Only the outermost rectangle can keep its position; everything below it is mirrored
            // fully.
            ForChildren(rect, child => FlipLayoutOnAxis(child, axis, keepPositioning: false, recursive: true));
        }
        rect.pivot = Mirror(rect.pivot, axis, 1);
        // Each new anchor comes from the opposite old one, which keeps their order: 0 and 0.3
        // become 0.7 and 1. The tuple reads both old values before it writes either.
        if (!keepPositioning)
        {
            (rect.anchorMin, rect.anchorMax) = (
                WithComponent(rect.anchorMin, axis, 1 - rect.anchorMax[axis]),
                WithComponent(rect.anchorMax, axis, 1 - rect.anchorMin[axis]));
            // An offset, not a fraction, so it is mirrored around 0: 30 becomes -30.
            rect.anchoredPosition = Mirror(rect.anchoredPosition, axis, 0);
        }
    }

    /// <summary>Swaps width and height and, unless the position is kept, left and bottom.</summary>
    public static void FlipLayoutAxes(RectTransform rect, bool keepPositioning, bool recursive)
    {
        if (recursive)
        {
            ForChildren(rect, child => FlipLayoutAxes(child, keepPositioning: false, recursive: true));
        }
        rect.pivot = SwapAxes(rect.pivot);
        rect.sizeDelta = SwapAxes(rect.sizeDelta);
        if (!keepPositioning)
        {
            (rect.anchorMin, rect.anchorMax) = (SwapAxes(rect.anchorMin), SwapAxes(rect.anchorMax));
            rect.anchoredPosition = SwapAxes(rect.anchoredPosition);
        }
    }

    /// <summary>
    /// Visits direct children only; the action goes deeper by itself.
    /// </summary>
    private static void ForChildren(RectTransform rect, Action<RectTransform> action)
    {
        foreach (var child in rect.children)
        {
            if (child is RectTransform inner)
            {
                action(inner);
            }
        }
    }

    private static Vector2 SwapAxes(Vector2 value) => new(value.y, value.x);

    private static Vector2 Mirror(Vector2 value, int axis, float length) => WithComponent(value, axis, length - value[axis]);

    private static Vector2 WithComponent(Vector2 value, int axis, float component)
    {
        value[axis] = component;
        return value;
    }
}
