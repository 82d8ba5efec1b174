using System.Collections;

namespace EngineApi;

/// <summary>Copies scene objects with everything below them.</summary>
internal static class Cloner
{
    public const string CopySuffix = "(Clone)";

    public static T Clone<T>(T original, Transform? parent, bool worldPositionStays) where T : Object =>
        Place(original, copy =>
        {
            var (position, rotation) = (copy.position, copy.rotation);
            Enter(copy, parent);
            if (worldPositionStays)
            {
                copy.SetPositionAndRotation(position, rotation);
            }
        });

    public static T Clone<T>(T original, Vector3 position, Quaternion rotation, Transform? parent) where T : Object =>
        Place(original, copy =>
        {
            Enter(copy, parent);
            copy.SetPositionAndRotation(position, rotation);
        });

    private static T Place<T>(T original, Action<Transform> place) where T : Object
    {
        if (original == null)
        {
            throw new ArgumentNullException(nameof(original), "Nothing to copy: it is missing or destroyed.");
        }
        if (original is not (GameObject or Component))
        {
            throw new ArgumentException($"A {original.GetType().Name} can't be copied.", nameof(original));
        }
        var source = original as GameObject ?? (original as Component)!.gameObject;
        if (Object.scriptContext.sandbox is null && ScriptSandbox.CreatorOf(source) is { } maker)
        {
            // Whatever makes the copy, a list or an open dropdown, it counts as the plug-in's: the number of its objects is limited.
            return maker.Do(() => Place(original, place));
        }
        var twins = new Dictionary<Object, Object>(ReferenceEqualityComparer.Instance);
        var copy = Engine.current.scenes.MakeTemplate(() =>
        {
            var made = CopyTree(source, twins);
            CopyMembers(twins);
            return made;
        });
        copy.name = source.name + CopySuffix;
        place(copy.transform);
        copy.RefreshActive();
        copy.transform.parent?.ChildrenChanged();
        return (T)twins[original];
    }

    private static void Enter(Transform copy, Transform? parent)
    {
        if (Object.scriptContext.sandbox is not null)
        {
            ScriptSandbox.CheckDepth(copy, parent);
        }
        copy.Join(parent == null ? null : parent, Engine.current.scenes.birthplace);
    }

    private static GameObject CopyTree(GameObject source, Dictionary<Object, Object> twins)
    {
        var copy = new GameObject(source.name, source.transform.GetType() == typeof(Transform) ? [] : [source.transform.GetType()])
        {
            layer = source.layer,
            tag = source.tag,
            isStatic = source.isStatic,
            hideFlags = source.hideFlags,
        };
        copy.SetActive(source.activeSelf);
        twins.Add(source, copy);
        twins.Add(source.transform, copy.transform);
        for (var i = 1; i < source.components.Count; i++)
        {
            var component = source.components[i];
            // Required components were added automatically, perhaps in another order.
            var twin = FindUnpaired(copy, component.GetType(), twins) ?? copy.AddComponent(component.GetType());
            twins.Add(component, twin);
        }
        for (var i = 0; i < source.transform.childCount; i++)
        {
            CopyTree(source.transform.GetChild(i).gameObject, twins).transform.SetParent(copy.transform, false);
        }
        return copy;
    }

    private static Component? FindUnpaired(GameObject copy, Type type, Dictionary<Object, Object> twins) =>
        copy.components.Find(candidate => candidate.GetType() == type && !twins.ContainsValue(candidate));

    private static void CopyMembers(Dictionary<Object, Object> twins)
    {
        foreach (var (source, twin) in twins)
        {
            if (source is Component)
            {
                CopyMembers(source, twin, twins);
            }
        }
    }

    private static void CopyMembers(object source, object twin, Dictionary<Object, Object> twins)
    {
        foreach (var member in TemplateMembers.Of(source.GetType()))
        {
            if (member.isPlain && member.isReadable)
            {
                member.Copy(source, twin);
            }
            else if (member.isReadable)
            {
                member.Set(twin, CopyValue(member.Get(source), twins));
            }
        }
    }

    private static object? CopyValue(object? value, Dictionary<Object, Object> twins)
    {
        switch (value)
        {
            case null or string or ValueType:
                return value;
            case Object reference:
                return twins.GetValueOrDefault(reference, reference);
            case IList list when TemplateValues.IsList(value.GetType()):
                var items = TemplateValues.MakeList(value.GetType(), out _);
                foreach (var item in list)
                {
                    items.Add(CopyValue(item, twins));
                }
                return TemplateValues.FinishList(value.GetType(), items);
            default:
                if (!value.GetType().IsDefined(typeof(SerializableAttribute), false))
                {
                    return value;
                }
                var record = Activator.CreateInstance(value.GetType())!;
                CopyMembers(value, record, twins);
                return record;
        }
    }
}
