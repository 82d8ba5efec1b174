/*
 * Copies a game object with its components and children, and returns the twin of whatever was
 * passed in, be it the object or one of its components. The work is done in two passes: CopyTree
 * first creates all objects and components and records each pair in a dictionary, then CopyMembers
 * fills in the values. Only with the complete dictionary can a reference to something inside the
 * tree be turned into one to its twin. The new tree is built outside the scenes, and gets its
 * name, parent and pose before it is refreshed.
 */
using System.Collections;

namespace EngineApi;

/// <summary>Copies scene objects with everything below them.</summary>
internal static class Cloner
{
    public const string CopySuffix = "(Clone)";

    public static T Clone<T>(T original, Transform? parent, bool worldPositionStays) where T : Object =>
        CloneAndPlace(original, copy =>
        {
            // Read while the copy has no parent yet, and set again once it has one.
            var (position, rotation) = (copy.position, copy.rotation);
            AddToScene(copy, parent);
            if (worldPositionStays)
            {
                copy.SetPositionAndRotation(position, rotation);
            }
        });

    public static T Clone<T>(T original, Vector3 position, Quaternion rotation, Transform? parent) where T : Object =>
        CloneAndPlace(original, copy =>
        {
            AddToScene(copy, parent);
            // Comes after attaching, so that the given pose holds whatever the parent's own pose
            // is.
            copy.SetPositionAndRotation(position, rotation);
        });

    private static T CloneAndPlace<T>(T original, Action<Transform> setParentAndPose) where T : Object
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
        if (Object.scriptContext.sandbox is null && ScriptSandbox.FindCreatingPlugin(source) is { } creator)
        {
            // The number of a plug-in's objects is limited. Copies of them count, too, even if a list or a dropdown of the engine makes them.
            return creator.Run(() => CloneAndPlace(original, setParentAndPose));
        }
        // Compares by identity, so that the objects' own idea of equality can't mix up two keys.
        var copies = new Dictionary<Object, Object>(ReferenceEqualityComparer.Instance);
        var copy = Engine.current.scenes.CreateOutsideScenes(() =>
        {
            var created = CopyTree(source, copies);
            CopyMembers(copies);
            return created;
        });
        copy.name = source.name + CopySuffix;
        setParentAndPose(copy.transform);
        // Only now are members, name, parent and pose complete, so whatever this sets off sees a
        // finished copy.
        copy.RefreshActiveTree();
        copy.transform.parent?.NotifyChildrenChanged();
        return (T)copies[original];
    }

    private static void AddToScene(Transform copy, Transform? parent)
    {
        if (Object.scriptContext.sandbox is not null)
        {
            ScriptSandbox.CheckDepth(copy, parent);
        }
        // A destroyed parent equals null but is still a reference; this passes on a real null.
        copy.AttachToParent(parent == null ? null : parent, Engine.current.scenes.sceneForNewObjects);
    }

    private static GameObject CopyTree(GameObject source, Dictionary<Object, Object> copies)
    {
        // A transform of a derived type has to be requested here, since the loop over the
        // components leaves the transform out.
        var copy = new GameObject(source.name, source.transform.GetType() == typeof(Transform) ? [] : [source.transform.GetType()])
        {
            layer = source.layer,
            tag = source.tag,
            isStatic = source.isStatic,
            hideFlags = source.hideFlags,
        };
        copy.SetActive(source.activeSelf);
        copies.Add(source, copy);
        copies.Add(source.transform, copy.transform);
        // Starts at 1 because the transform comes first and is paired above.
        for (var i = 1; i < source.components.Count; i++)
        {
            var component = source.components[i];
            // Required components were added automatically, perhaps in another order.
            var twin = FindUnpaired(copy, component.GetType(), copies) ?? copy.AddComponent(component.GetType());
            copies.Add(component, twin);
        }
        for (var i = 0; i < source.transform.childCount; i++)
        {
            CopyTree(source.transform.GetChild(i).gameObject, copies).transform.SetParent(copy.transform, false);
        }
        return copy;
    }

    /// <summary>
    /// A component of this type that has no original yet. If the source has two of a type and the
    /// copy got one automatically, the first takes that one, and the second finds nothing and is
    /// added.
    /// </summary>
    private static Component? FindUnpaired(GameObject copy, Type type, Dictionary<Object, Object> copies) =>
        copy.components.Find(candidate => candidate.GetType() == type && !copies.ContainsValue(candidate));

    private static void CopyMembers(Dictionary<Object, Object> copies)
    {
        foreach (var (source, twin) in copies)
        {
            // The game objects' own values are already set by CopyTree.
            if (source is Component)
            {
                CopyMembers(source, twin, copies);
            }
        }
    }

    /// <summary>
    /// Serves components as well as the plain records inside them. Members that can't be read keep
    /// the value that the twin was created with.
    /// </summary>
    private static void CopyMembers(object source, object twin, Dictionary<Object, Object> copies)
    {
        foreach (var member in TemplateMembers.Of(source.GetType()))
        {
            if (member.isValue && member.isReadable)
            {
                member.Copy(source, twin);
            }
            else if (member.isReadable)
            {
                member.Set(twin, CopyValue(member.Get(source), copies));
            }
        }
    }

    private static object? CopyValue(object? value, Dictionary<Object, Object> copies)
    {
        switch (value)
        {
            case null or string or ValueType:
                return value;
            case Object reference:
                // A reference to a child inside the tree becomes one to the child's copy; anything
                // outside, such as a shared asset, isn't in the dictionary and stays the same.
                return copies.GetValueOrDefault(reference, reference);
            case IList list when TemplateValues.IsList(value.GetType()):
                var items = TemplateValues.MakeList(value.GetType(), out _);
                foreach (var item in list)
                {
                    // Items go through the same rules, so a list of children becomes a list of
                    // their copies, and the original's list is left alone.
                    items.Add(CopyValue(item, copies));
                }
                return TemplateValues.FinishList(value.GetType(), items);
            default:
                // The attribute must be on the class itself, as an inherited one doesn't count.
                // Without it, original and copy share the instance.
                if (!value.GetType().IsDefined(typeof(SerializableAttribute), false))
                {
                    return value;
                }
                // Needs a public constructor without parameters. Two members that share one record
                // get a separate copy each.
                var record = Activator.CreateInstance(value.GetType())!;
                CopyMembers(value, record, copies);
                return record;
        }
    }
}
