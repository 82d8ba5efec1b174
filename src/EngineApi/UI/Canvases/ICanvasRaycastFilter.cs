namespace EngineApi.UI;

/// <summary>A component, on an object or above it, that can make pointers miss the object.</summary>
public interface ICanvasRaycastFilter
{
    bool IsRaycastLocationValid(Vector2 screenPoint, Camera? eventCamera);
}
