namespace EngineApi.UI;

/// <summary>A component, on an object or one of its parents, that can make pointers miss the object.</summary>
public interface ICanvasRaycastFilter
{
    bool IsRaycastLocationValid(Vector2 screenPoint, Camera? eventCamera);
}
