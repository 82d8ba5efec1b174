namespace Client.MapEditor;

/// <summary>The selected objects in the editor. One of them is active: the tools and panels work on it.</summary>
public static class EditorSelection
{
    /// <summary>Raised with the previous selection.</summary>
    public static event Action<Object?[]?>? SelectionChanged;

    /// <summary>An object that is set here becomes the only selected one.</summary>
    public static Object? activeObject
    {
        get => Selected.Active;
        set
        {
            if (value == Selected.Active && (value == null || Selected.All is null or { Length: < 2 }))
            {
                return;
            }
            Selected.Active = value;
            Replace(value == null ? [] : [value]);
        }
    }

    public static GameObject? activeGameObject
    {
        get => (Selected.Active as GameObject).Alive();
        set => activeObject = value;
    }

    public static Transform? activeTransform => activeGameObject?.transform;

    public static Object?[]? objects
    {
        get => Selected.All;
        set => SetObjects(value);
    }

    public static GameObject[]? gameObjects => Selected.All?.OfType<GameObject>().ToArray();

    private static EditorSession.SelectedObjects Selected => EditorSession.Current.Selected;

    public static bool IsSelected(Object? selected) => Selected.All?.Contains(selected) == true;

    /// <summary>Whether the value differs from the current selection. Null and an empty selection are the same.</summary>
    public static bool IsSelectionChanged(Object?[]? value) => !(value ?? []).SequenceEqual(Selected.All ?? []);

    public static void SetObjects(Object?[]? value)
    {
        if (IsSelectionChanged(value))
        {
            Selected.Active = value is null ? null
                : Selected.Active != null && value.Contains(Selected.Active) ? Selected.Active : value.FirstOrDefault(static item => item != null);
            Replace(value is null ? null : [.. value]);
        }
    }

    public static void Select(Object? active, Object?[]? selection)
    {
        if (IsSelectionChanged(selection))
        {
            Selected.Active = active;
            SetObjects(selection);
        }
    }

    private static void Replace(Object?[]? value)
    {
        var before = Selected.All;
        Selected.All = value;
        SafeInvoker.CallAll(SelectionChanged, before);
    }
}
