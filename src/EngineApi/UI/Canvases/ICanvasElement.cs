namespace EngineApi.UI;

/// <summary>An element that can request an update before the next frame is drawn.</summary>
public interface ICanvasElement
{
    Transform? transform { get; }

    void Rebuild(CanvasUpdate stage);

    void LayoutComplete();

    void GraphicUpdateComplete();

    bool IsDestroyed();
}
