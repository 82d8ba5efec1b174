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

/// <summary>Can ask the group above not to arrange it.</summary>
public interface ILayoutIgnorer
{
    bool ignoreLayout { get; }
}
