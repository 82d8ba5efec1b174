namespace EngineApi.UI;

/// <summary>Sets sizes and places. The horizontal step of the whole tree comes before the first vertical one; parents come first.</summary>
public interface ILayoutController
{
    void SetLayoutHorizontal();

    void SetLayoutVertical();
}

/// <summary>Arranges its children.</summary>
public interface ILayoutGroup : ILayoutController;

/// <summary>Sets its own size.</summary>
public interface ILayoutSelfController : ILayoutController;

/// <summary>Can ask the group above to leave it alone.</summary>
public interface ILayoutIgnorer
{
    bool ignoreLayout { get; }
}
