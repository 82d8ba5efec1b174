using System.Collections.Concurrent;
using System.Reflection;
using EngineApi.Events;
using EngineApi.Lua;

namespace EngineApi.EventSystems;

/// <summary>The base of everything that belongs to a user interface.</summary>
public abstract class UIBehaviour : ScriptBehaviour
{
    private static readonly ConcurrentDictionary<Type, PropertyInfo[]> s_events = new();

    /// <summary>Whether it takes part; some elements need more than to be active and enabled.</summary>
    public virtual bool IsActive() => isActiveAndEnabled;

    [LuaAfterEnd]
    public bool IsDestroyed() => this == null;

    /// <summary>The rectangle has another size or pivot.</summary>
    protected internal virtual void OnRectTransformDimensionsChange()
    {
    }

    /// <summary>A script's function that knows the control would keep both for good: neither side's collector sees the circle.</summary>
    protected override void OnDestroyed()
    {
        foreach (var happened in s_events.GetOrAdd(GetType(), static type =>
            [.. type.GetProperties().Where(static property => property.PropertyType.IsSubclassOf(typeof(EngineEventBase)))]))
        {
            ((EngineEventBase?)happened.GetValue(this))?.RemoveAllListeners();
        }
    }
}
