namespace EngineApi.UI;

/// <summary>On an object or above it: has a say in whether a pointer hits there.</summary>
public interface ICanvasRaycastFilter
{
    bool IsRaycastLocationValid(Vector2 sp, Camera? eventCamera);
}
