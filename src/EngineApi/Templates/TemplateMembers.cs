using System.Collections.Concurrent;
using System.Reflection;

namespace EngineApi;

/// <summary>
/// One public member of a component or record that templates set and copies take over. One without a getter is a short form for
/// templates only.
/// </summary>
internal sealed record TemplateMember(string Name, Type Type, Func<object, object?>? Get, Action<object, object?> Set);

/// <summary>Finds the members that make up a component: its public fields and properties that can be read and written.</summary>
internal static class TemplateMembers
{
    private static readonly ConcurrentDictionary<Type, TemplateMember[]> s_known = new();

    public static TemplateMember[] Of(Type type) => s_known.GetOrAdd(type, Collect);

    public static TemplateMember? Find(Type type, string name) => Array.Find(Of(type), member => member.Name == name);

    private static TemplateMember[] Collect(Type type)
    {
        const BindingFlags Flags = BindingFlags.Instance | BindingFlags.Public | BindingFlags.DeclaredOnly;
        var members = new Dictionary<string, TemplateMember>();
        if (type.IsAssignableTo(typeof(Behaviour)))
        {
            var enabled = typeof(Behaviour).GetProperty(nameof(Behaviour.enabled))!;
            members.Add(enabled.Name, new(enabled.Name, typeof(bool), enabled.GetValue, enabled.SetValue));
        }
        if (type.IsAssignableTo(typeof(Transform)))
        {
            members.Add("position", new("position", typeof(Vector3), t => ((Transform)t).localPosition, (t, v) => ((Transform)t).localPosition = (Vector3)v!));
            members.Add("rotation", new("rotation", typeof(Quaternion), t => ((Transform)t).localRotation, (t, v) => ((Transform)t).localRotation = (Quaternion)v!));
            members.Add("scale", new("scale", typeof(Vector3), t => ((Transform)t).localScale, (t, v) => ((Transform)t).localScale = (Vector3)v!));
        }
        // Base types first, so that what they set up is there when derived members are set.
        var chain = new Stack<Type>();
        for (var at = type; at is not null && !IsKernel(at); at = at.BaseType)
        {
            chain.Push(at);
        }
        foreach (var at in chain)
        {
            foreach (var field in at.GetFields(Flags).Where(field => !field.IsInitOnly && IsCopied(field, field.FieldType)))
            {
                members.TryAdd(field.Name, new(field.Name, field.FieldType, field.GetValue, field.SetValue));
            }
            foreach (var property in at.GetProperties(Flags))
            {
                if (property.GetMethod is null or { IsPublic: true } && property.SetMethod is { IsPublic: true }
                    && property.GetIndexParameters().Length == 0 && IsCopied(property, property.PropertyType))
                {
                    members.TryAdd(property.Name, new(property.Name, property.PropertyType,
                        property.GetMethod is null ? null : property.GetValue, property.SetValue));
                }
            }
        }
        return [.. members.Values];
    }

    private static bool IsKernel(Type type) =>
        type == typeof(object) || type == typeof(Object) || type == typeof(Component) || type == typeof(Behaviour)
        || type == typeof(ScriptBehaviour) || type == typeof(Transform);

    private static bool IsCopied(MemberInfo member, Type type) =>
        !member.IsDefined(typeof(NotCopied), true) && !type.IsSubclassOf(typeof(Delegate)) && !type.IsByRefLike;
}
