using EngineApi.Lua;

namespace EngineApi.EventSystems;

/// <summary>The base of everything that belongs to a user interface.</summary>
public abstract class UIBehaviour : ScriptBehaviour
{
    /// <summary>Whether it takes part; some elements need more than to be active and enabled.</summary>
    public virtual bool IsActive() => isActiveAndEnabled;

    [LuaAfterEnd]
    public bool IsDestroyed() => this == null;

    /// <summary>The rectangle has another size or pivot.</summary>
    protected internal virtual void OnRectTransformDimensionsChange()
    {
    }
}
