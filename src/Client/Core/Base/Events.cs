using Client.Core;

namespace Base;

/// <summary>The game's event bus. A key is the namespace and the name joined; a handler returns whether it stays subscribed. Main thread only.</summary>
public sealed class Events : Singleton<Events>
{
    private readonly Dictionary<string, LinkedList<EventInfo>> _events = [];

    /// <summary>Subscribes the method of the target that is named exactly like the key.</summary>
    public void Add(string ns, string name, object target)
    {
        var key = ns + name;
        GetHandlers(key).AddLast(EventInfo.ForMethod(target, key));
    }

    /// <summary>
    /// Subscribes a callback. <see cref="Remove"/> drops it by its owner, by default the object whose method it is. A lambda with captured variables
    /// isn't a method of the object that creates it, so pass that object as the owner.
    /// </summary>
    public void Add(string ns, string name, BoolFuncN callback, object? owner = null) =>
        GetHandlers(ns + name).AddLast(EventInfo.ForCallback(callback, owner));

    /// <summary>Drops all handlers of the object.</summary>
    public void Remove(object target)
    {
        foreach (var list in _events.Values)
        {
            for (var node = list.First; node != null;)
            {
                var next = node.Next;
                if (ReferenceEquals(node.Value.Owner, target))
                {
                    list.Remove(node);
                }
                node = next;
            }
        }
    }

    /// <summary>Raises an event. If a receiver is required, logs an error when no handler stays subscribed.</summary>
    public void Fire(string ns, string name, bool require_receiver, params object?[]? args) =>
        Fire(ns + name, require_receiver, args ?? [], false);

    /// <summary>As <see cref="Fire(string, string, bool, object?[])"/>, with the scripts' numbers converted to the types of a method's parameters.</summary>
    public void LuaFire(string ns, string name, bool require_receiver, params object?[]? args) =>
        Fire(ns + name, require_receiver, args ?? [], true);

    /// <summary>Hands an event to the scripts; without a running script host it is dropped.</summary>
    public void FireLua(string ns, string name, params object?[]? args) =>
        IScriptHost.Live?.EventsFire(ns, name, args ?? []);

    /// <summary>Raises an event of the namespace "sdk" in the scripts.</summary>
    public static void fire2Lua(string name, params object?[]? args) => ins.FireLua("sdk", name, args);

    /// <summary>Removes all handlers. If safe, an event that is just being raised doesn't reach its remaining handlers either.</summary>
    public void Clear(bool safe)
    {
        if (safe)
        {
            foreach (var list in _events.Values)
            {
                list.Clear();
            }
        }
        _events.Clear();
    }

    private LinkedList<EventInfo> GetHandlers(string key)
    {
        if (!_events.TryGetValue(key, out var list))
        {
            _events.Add(key, list = new LinkedList<EventInfo>());
        }
        return list;
    }

    private void Fire(string key, bool require_receiver, object?[] args, bool convert)
    {
        var hasReceiver = false;
        if (_events.TryGetValue(key, out var list))
        {
            for (var node = list.First; node != null;)
            {
                var stays = node.Value.Call(args, convert);
                hasReceiver |= stays;

                // Read after the call, since the handler may have added or removed others. If it has removed itself, the event ends here.
                var next = node.Next;
                if (!stays && node.List != null)
                {
                    list.Remove(node);
                }
                node = next;
            }
        }
        if (require_receiver && !hasReceiver)
        {
            // The event was raised, but no handler stays subscribed.
            Debug.LogError("Base.Events.Fire require_revicer can not Fire event=" + key);
        }
    }
}
