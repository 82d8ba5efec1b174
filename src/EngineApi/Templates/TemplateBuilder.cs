/*
 * Turns the tree of a parsed template into scene objects with components and values. Build walks
 * the top lines; AddObject, Apply and AddComponent descend through the indented ones, and
 * SetMember and ReadValue turn a setting into the value of a member. Settings with references wait
 * in _deferred until the whole tree exists, then run in the order they were added, with paths that
 * start at _first. RunGuarded wraps the work on a line, so that an ordinary error is logged and
 * the neighbouring lines still apply. The fields hold the state of one file, so a second Build
 * needs a new builder, as in Template.Build.
 */
using System.Reflection;

namespace EngineApi;

/// <summary>Creates scene objects from a parsed template file.</summary>
internal sealed class TemplateBuilder(string path, ITemplateRules? rules = null)
{
    /// <summary>
    /// With rules, 50 errors are logged and the 51st ends the build. Without rules, errors aren't
    /// counted.
    /// </summary>
    private const int MaxSandboxErrors = 50;

    /// <summary>Settings that need all objects of the file: references, and values that contain some.</summary>
    private readonly List<(TextTree Line, Action Apply)> _deferred = [];
    /// <summary>
    /// Start of the @ paths. It is set before the lines below an object are read, so it is a top
    /// object, not a child. If the first line fails, the next object that is created takes its
    /// place.
    /// </summary>
    private GameObject? _first;
    private int _errorCount;

    /// <summary>The objects are created outside of the scene, and become active all at once when they are added to it.</summary>
    public List<GameObject> Build(TextTree tree)
    {
        var scenes = Engine.current.scenes;
        var created = scenes.CreateOutsideScenes(() =>
        {
            var roots = new List<GameObject>();
            foreach (var node in tree.children)
            {
                RunGuarded(node, () => AddObject(node, null, roots));
            }
            foreach (var (line, apply) in _deferred)
            {
                RunGuarded(line, apply);
            }
            return roots;
        });
        if (scenes.sceneForNewObjects is { } scene)
        {
            // Two loops, so that all roots are in the scene before the first one becomes active.
            // Without a scene for new objects, both are skipped and the caller gets the roots as
            // they were created.
            foreach (var root in created)
            {
                root.transform.AttachToParent(null, scene);
            }
            foreach (var root in created)
            {
                root.RefreshActiveTree();
            }
        }
        return created;
    }

    /// <summary>Sets the members of a record. Lines with errors are logged and skipped.</summary>
    public void Fill(object record, TextTree tree)
    {
        foreach (var line in tree.children)
        {
            RunGuarded(line, () => SetMember(line, record));
        }
    }

    private void AddObject(TextTree node, Transform? parent, List<GameObject>? roots)
    {
        GameObject created;
        if (node.text.StartsWith("use "))
        {
            // "use props/lamp.template as Lamp" gives the file "props/lamp.template" and the name
            // "Lamp". Without exactly one " as ", the whole rest is the file, and the clone keeps
            // its template's name without the copy suffix.
            var (file, name) = node.text[4..].Split(" as ", StringSplitOptions.TrimEntries) is [var from, var own] ? (from, own) : (node.text[4..].Trim(), null);
            created = Object.Instantiate(FindTemplate(node, file));
            created.name = name ?? created.name.Replace(Cloner.CopySuffix, "");
        }
        else if (node.text.StartsWith("object "))
        {
            // Objects in a user interface have rectangles.
            created = new GameObject(node.text[7..].Trim(), parent is RectTransform ? [typeof(RectTransform)] : []);
        }
        else
        {
            throw new TemplateException(node.lineNumber, $"expected an object, not \"{node.text}\"");
        }
        _first ??= created;
        roots?.Add(created);
        if (parent is not null)
        {
            created.transform.SetParent(parent, false);
        }
        // The lines change the new object only. After "use" that is a clone, so the shared
        // prototype stays as it is.
        foreach (var line in node.children)
        {
            RunGuarded(line, () => Apply(line, created));
        }
    }

    private void Apply(TextTree line, GameObject target)
    {
        if (line.text.StartsWith('+'))
        {
            AddComponent(line, target);
        }
        else if (line.text.StartsWith("object ") || line.text.StartsWith("use "))
        {
            AddObject(line, target.transform, null);
        }
        else if (line.text.StartsWith("in "))
        {
            var inner = target.transform.Find(line.text[3..].Trim())
                ?? throw new TemplateException(line.lineNumber, $"there is no object {line.text[3..].Trim()} in {target.name}");
            // Each line gets its own guard, so a bad one doesn't stop the others below the same
            // "in".
            line.children.ForEach(child => RunGuarded(child, () => Apply(child, inner.gameObject)));
        }
        else
        {
            var (key, value) = line.SplitPair();
            switch (key)
            {
                case "layer":
                    target.layer = (int)TemplateValues.Read(typeof(int), value)!;
                    break;
                case "tag":
                    target.tag = value;
                    break;
                case "static":
                    target.isStatic = (bool)TemplateValues.Read(typeof(bool), value)!;
                    break;
                case "active":
                    target.SetActive((bool)TemplateValues.Read(typeof(bool), value)!);
                    break;
                default:
                    // Other keys are members of the transform, such as position. The transform is
                    // fetched anew for each line, because SetMember may have added a RectTransform
                    // in the line before.
                    SetMember(line, target.transform);
                    break;
            }
        }
    }

    private void AddComponent(TextTree line, GameObject target)
    {
        var name = line.text[1..].Trim();
        var type = ComponentTypes.Find(name) ?? throw new TemplateException(line.lineNumber, $"there is no component {name}");
        // Without rules the comparison is null == false, which is false, so everything is allowed.
        if (rules?.AllowsComponent(type) == false)
        {
            throw new ForbiddenInTemplateException(line.lineNumber, name);
        }
        var component = target.GetComponent(type);
        // An object from another template may have the component already: then the lines below change that one.
        if (component == null || component.GetType() != type)
        {
            component = target.AddComponent(type);
        }
        foreach (var setting in line.children)
        {
            RunGuarded(setting, () => SetMember(setting, component));
        }
    }

    private void SetMember(TextTree line, object target)
    {
        var (key, value) = line.SplitPair();
        // A key that only RectTransform knows turns a plain transform into a rectangle. This comes
        // before the member lookup and the rules, so both see the new type.
        if (target is Transform and not RectTransform && TemplateMembers.Find(target.GetType(), key) is null
            && TemplateMembers.Find(typeof(RectTransform), key) is not null)
        {
            target = ((Transform)target).gameObject.AddComponent<RectTransform>();
        }
        var member = TemplateMembers.Find(target.GetType(), key)
            ?? throw new TemplateException(line.lineNumber, $"{target.GetType().Name} has no {key}");
        if (target is Component && rules?.AllowsMember(target.GetType(), key) == false)
        {
            throw new ForbiddenInTemplateException(line.lineNumber, key);
        }
        // A list with a single reference among its items is deferred as a whole, since it is read
        // and set in one go.
        if (value.StartsWith('@') || TemplateValues.IsList(member.type) && line.children.Exists(item => item.text.StartsWith("- @")))
        {
            _deferred.Add((line, () => member.Set(target, ReadValue(line, member.type, value))));
            return;
        }
        if (member.isReadable && member.type.IsValueType && line.children.Count > 0 && IsSerializable(member.type))
        {
            // Sets a changed copy, so that members that aren't mentioned keep their values. References in the copy are only known later: then it is set again.
            var copy = member.Get(target)!;
            // The copy is a boxed struct, and Fill changes it inside its box. References in it are
            // queued during Fill, so they stand before the second Set in _deferred and are in the
            // box when it runs.
            Fill(copy, line);
            member.Set(target, copy);
            _deferred.Add((line, () => member.Set(target, copy)));
            return;
        }
        member.Set(target, ReadValue(line, member.type, value));
    }

    private object? ReadValue(TextTree line, Type type, string value)
    {
        if (value.StartsWith('@') && !TemplateValues.IsList(type))
        {
            return Resolve(value[1..], type);
        }
        // Comes before the registered readers, so that for a plug-in the rules, not a reader,
        // decide which asset a name gives.
        if (rules is not null && type.IsSubclassOf(typeof(Object)) && type != typeof(GameObject))
        {
            return rules.TryFindAsset(type, value, out var asset) ? asset
                : throw new ForbiddenInTemplateException(line.lineNumber, $"the {type.Name} \"{value}\"");
        }
        if (TemplateValues.CanRead(Nullable.GetUnderlyingType(type) ?? type))
        {
            return TemplateValues.Read(type, value);
        }
        // Must come before the test for records: List<> is marked serializable itself and would be
        // filled like one.
        if (TemplateValues.IsList(type))
        {
            var items = TemplateValues.MakeList(type, out var itemType);
            // Short lists stand in the line itself, separated by semicolons; long ones below it, an item a line.
            foreach (var item in value.Split(';', StringSplitOptions.TrimEntries | StringSplitOptions.RemoveEmptyEntries))
            {
                items.Add(ReadValue(line, itemType, item));
            }
            foreach (var child in line.children)
            {
                // "- -5" gives "-5", because trimming the dashes stops at the space. These items
                // follow those from the line itself.
                items.Add(ReadValue(child, itemType, child.text.TrimStart('-').Trim()));
            }
            return TemplateValues.FinishList(type, items);
        }
        if (type == typeof(GameObject))
        {
            return value.Length == 0 ? null : FindTemplate(line, value);
        }
        if (type.IsClass && IsSerializable(type))
        {
            // Unlike a struct, a record starts from its constructor's values, not from the
            // member's current ones. References in it can be set later without setting the member
            // again, because the member refers to the same object.
            var record = Activator.CreateInstance(type)!;
            Fill(record, line);
            return record;
        }
        return TemplateValues.Read(type, value);
    }

    /// <summary>
    /// Load never fails for a missing file, but prototype throws a FormatException if the file is
    /// already being created, which the guard of the using line logs.
    /// </summary>
    private GameObject FindTemplate(TextTree line, string file) =>
        rules is null ? Template.Load(file).prototype : rules.FindTemplate(file) ?? throw new ForbiddenInTemplateException(line.lineNumber, file);

    private static bool IsSerializable(Type type) => type.IsDefined(typeof(SerializableAttribute), false);

    private object? Resolve(string reference, Type type)
    {
        // "@" and "@/" mean the first object itself.
        var found = reference is "" or "/" ? _first!.transform : _first!.transform.Find(reference);
        if (found is null)
        {
            throw new FormatException($"there is no object @{reference}");
        }
        if (type == typeof(GameObject))
        {
            return found.gameObject;
        }
        return found.GetComponent(type) ?? throw new FormatException($"@{reference} has no {type.Name}");
    }

    // An error only affects its own line and those indented below it. A plug-in's template fails as a whole if it has very many, or anything forbidden.
    private void RunGuarded(TextTree line, Action apply)
    {
        Object.scriptContext.sandbox?.CheckTime();
        try
        {
            // Typical errors are a FormatException for "abc" as a number, an OverflowException for
            // 300 as a byte, an ArgumentException for an unknown enum name and a
            // TargetInvocationException from a setter. ForbiddenInTemplateException isn't a
            // TemplateException, so it passes all guards and ends the build, as does the
            // InvalidOperationException below.
            apply();
        }
        catch (Exception e) when (e is TemplateException or FormatException or OverflowException or ArgumentException or TargetInvocationException)
        {
            if (rules is not null && ++_errorCount > MaxSandboxErrors)
            {
                throw new InvalidOperationException($"{path} has too many errors", e);
            }
            // The wrapper's message says nothing about the cause, so the setter's own exception is
            // logged. A TemplateException already names its line.
            var problem = (e as TargetInvocationException)?.InnerException ?? e;
            Debug.LogError(problem is TemplateException ? $"{path}, {problem.Message}" : $"{path}, line {line.lineNumber}: {problem.Message}");
        }
    }
}
