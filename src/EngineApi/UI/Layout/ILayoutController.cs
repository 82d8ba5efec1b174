namespace EngineApi.UI;

/// <summary>Sets sizes and positions. The horizontal step runs for the whole tree before the first vertical one; parents come first.</summary>
public interface ILayoutController
{
    void SetLayoutHorizontal();

    void SetLayoutVertical();
}

/// <summary>Arranges its children.</summary>
public interface ILayoutGroup : ILayoutController;

/// <summary>Sets its own size.</summary>
public interface ILayoutSelfController : ILayoutController;

/// <summary>A component that can exclude its object from the layout of the group above.</summary>
public interface ILayoutIgnorer
{
    bool ignoreLayout { get; }
}
