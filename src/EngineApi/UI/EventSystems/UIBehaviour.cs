using System.Collections.Concurrent;
using System.Reflection;
using EngineApi.Events;
using EngineApi.Lua;

namespace EngineApi.EventSystems;

/// <summary>The base of most user interface components.</summary>
public abstract class UIBehaviour : ScriptBehaviour
{
    private static readonly ConcurrentDictionary<Type, PropertyInfo[]> s_events = new();

    /// <summary>Whether the element works; some require more for that than being active and enabled.</summary>
    public virtual bool IsActive() => isActiveAndEnabled;

    [LuaAllowDestroyed]
    public bool IsDestroyed() => this == null;

    /// <summary>Called when the size or the pivot of the rectangle has changed.</summary>
    protected internal virtual void OnRectTransformDimensionsChange()
    {
    }

    /// <summary>Removes all listeners: neither .NET's nor Lua's garbage collector sees the cycle between a control and a Lua function.</summary>
    protected override void OnDestroyed()
    {
        foreach (var eventProperty in s_events.GetOrAdd(GetType(), static type =>
            [.. type.GetProperties().Where(static property => property.PropertyType.IsSubclassOf(typeof(EngineEventBase)))]))
        {
            ((EngineEventBase?)eventProperty.GetValue(this))?.RemoveAllListeners();
        }
    }
}
