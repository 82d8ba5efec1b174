namespace EngineApi.UI;

/// <summary>Something that asked to be brought up to date before the next picture.</summary>
public interface ICanvasElement
{
    Transform? transform { get; }

    void Rebuild(CanvasUpdate executing);

    void LayoutComplete();

    void GraphicUpdateComplete();

    bool IsDestroyed();
}
