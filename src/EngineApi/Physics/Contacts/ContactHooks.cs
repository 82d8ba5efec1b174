/*
 * Finds by reflection, once per type, which contact methods a behavior overrides, so that events
 * can skip the rest.
 */
using System.Collections.Concurrent;
using System.Reflection;

namespace EngineApi;

/// <summary>The contact hooks that a type of behavior overrides; the others are never called.</summary>
[Flags]
internal enum ContactHooks
{
    None = 0,
    CollisionEnter = 1,
    CollisionStay = 2,
    CollisionExit = 4,
    TriggerEnter = 8,
    TriggerStay = 16,
    TriggerExit = 32,
}

internal static class ContactHookFinder
{
    private static readonly ConcurrentDictionary<Type, ContactHooks> s_cache = new();

    public static ContactHooks Find(Type type) => s_cache.GetOrAdd(type, static type =>
    {
        var found = ContactHooks.None;
        foreach (var hook in Enum.GetValues<ContactHooks>())
        {
            // The method name is built from the member name, so the two must be renamed together.
            // An override inherited from an intermediate base class counts too; None adds no bit.
            var method = type.GetMethod($"On{hook}", BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic);
            if (method is not null && method.DeclaringType != typeof(ScriptBehaviour))
            {
                found |= hook;
            }
        }
        return found;
    });
}
