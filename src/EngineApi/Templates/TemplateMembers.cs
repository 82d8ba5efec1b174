/*
 * Lists the members of a type that can be set by name, once per type, and keeps the list for later
 * calls. Collect adds a few members by hand, then walks the inheritance chain by reflection and
 * wraps what passes the filters in TemplateMember objects. Find searches that list for the
 * builder, which treats a null result as an unknown key.
 */
using System.Collections.Concurrent;
using System.Reflection;

namespace EngineApi;

/// <summary>Finds the members of a component that templates and clones use: its public fields and properties that can be set.</summary>
internal static class TemplateMembers
{
    private static readonly ConcurrentDictionary<Type, TemplateMember[]> s_cache = new();

    /// <summary>
    /// Callers share the cached array, so they must not change it.
    /// </summary>
    public static TemplateMember[] Of(Type type) => s_cache.GetOrAdd(type, Collect);

    public static TemplateMember? Find(Type type, string name) => Array.Find(Of(type), member => member.name == name);

    private static TemplateMember[] Collect(Type type)
    {
        const BindingFlags Flags = BindingFlags.Instance | BindingFlags.Public | BindingFlags.DeclaredOnly;
        var members = new Dictionary<string, TemplateMember>();
        if (type.IsAssignableTo(typeof(Behaviour)))
        {
            Add(new TemplateMember<Behaviour, bool>(nameof(Behaviour.enabled), static b => b.enabled, static (b, v) => b.enabled = v));
        }
        if (type.IsAssignableTo(typeof(Transform)))
        {
            // Transform itself is left out of the chain below, so its three settings are added
            // here, under short names for the local values.
            Add(new TemplateMember<Transform, Vector3>("position", static t => t.localPosition, static (t, v) => t.localPosition = v));
            Add(new TemplateMember<Transform, Quaternion>("rotation", static t => t.localRotation, static (t, v) => t.localRotation = v));
            Add(new TemplateMember<Transform, Vector3>("scale", static t => t.localScale, static (t, v) => t.localScale = v));
        }
        // Base types first, so that their members are set before those of derived types.
        var chain = new Stack<Type>();
        // For B : A : ScriptBehaviour this pushes B, then A, and the stack returns A before B.
        for (var at = type; at is not null && !IsEngineBaseType(at); at = at.BaseType)
        {
            chain.Push(at);
        }
        foreach (var at in chain)
        {
            foreach (var field in at.GetFields(Flags).Where(field => !field.IsInitOnly && IsCopied(field, field.FieldType)))
            {
                Add(TemplateMember.Of(field));
            }
            foreach (var property in at.GetProperties(Flags))
            {
                // A property without a getter is accepted, but one with a non-public getter isn't.
                if (property.GetMethod is null or { IsPublic: true } && property.SetMethod is { IsPublic: true }
                    && property.GetIndexParameters().Length == 0 && IsCopied(property, property.PropertyType))
                {
                    Add(TemplateMember.Of(property));
                }
            }
        }
        return [.. members.Values];

        // The first member of a name wins, so the ones added by hand can't be replaced, and an
        // overridden property keeps its place among the base members.
        void Add(TemplateMember member) => members.TryAdd(member.name, member);
    }

    private static bool IsEngineBaseType(Type type) =>
        type == typeof(object) || type == typeof(Object) || type == typeof(Component) || type == typeof(Behaviour)
        || type == typeof(ScriptBehaviour) || type == typeof(Transform);

    /// <summary>
    /// Delegates would tie a clone to the handlers of its source. By-ref-like values can't be
    /// boxed, which Get and Set require.
    /// </summary>
    private static bool IsCopied(MemberInfo member, Type type) =>
        !member.IsDefined(typeof(NotClonedAttribute), true) && !type.IsSubclassOf(typeof(Delegate)) && !type.IsByRefLike;
}
