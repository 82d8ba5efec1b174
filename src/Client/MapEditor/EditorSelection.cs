namespace Client.MapEditor;

/// <summary>What is selected in the editor. One of it is active: the tools and panels work on that one.</summary>
public static class EditorSelection
{
    private static Object? s_activeObject;
    private static Object?[]? s_objects;

    /// <summary>Raised with what was selected before.</summary>
    public static event Action<Object?[]?>? SelectionChanged;

    /// <summary>Setting it selects it alone.</summary>
    public static Object? activeObject
    {
        get => s_activeObject;
        set
        {
            if (value == s_activeObject && (value == null || s_objects is null or { Length: < 2 }))
            {
                return;
            }
            s_activeObject = value;
            Replace(value == null ? [] : [value]);
        }
    }

    public static GameObject? activeGameObject
    {
        get => (s_activeObject as GameObject).Alive();
        set => activeObject = value;
    }

    public static Transform? activeTransform => activeGameObject?.transform;

    public static Object?[]? objects
    {
        get => s_objects;
        set => SetObjects(value);
    }

    public static GameObject[]? gameObjects => s_objects?.OfType<GameObject>().ToArray();

    public static bool IsSelected(Object? thing) => s_objects?.Contains(thing) == true;

    /// <summary>None and an empty selection are the same.</summary>
    public static bool IsSelectionChanged(Object?[]? value) => !(value ?? []).SequenceEqual(s_objects ?? []);

    public static void SetObjects(Object?[]? value)
    {
        if (IsSelectionChanged(value))
        {
            s_activeObject = value is null ? null
                : s_activeObject != null && value.Contains(s_activeObject) ? s_activeObject : value.FirstOrDefault(static one => one != null);
            Replace(value is null ? null : [.. value]);
        }
    }

    public static void Select(Object? active, Object?[]? selection)
    {
        if (IsSelectionChanged(selection))
        {
            s_activeObject = active;
            SetObjects(selection);
        }
    }

    private static void Replace(Object?[]? value)
    {
        var before = s_objects;
        s_objects = value;
        SelectionChanged?.Invoke(before);
    }
}
