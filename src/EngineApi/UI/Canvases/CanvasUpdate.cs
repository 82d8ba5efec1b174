namespace EngineApi.UI;

/// <summary>The stages in which user interfaces are updated before a frame is drawn.</summary>
public enum CanvasUpdate
{
    Prelayout = 0,
    Layout = 1,
    PostLayout = 2,
    PreRender = 3,
    LatePreRender = 4,
    MaxUpdateValue = 5,
}
