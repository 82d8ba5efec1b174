namespace EngineApi;

/// <summary>Marks for an editor, which have no effect in the game.</summary>
[Flags]
public enum HideFlags
{
    None = 0,
    HideInHierarchy = 1,
    HideInInspector = 2,
    DontSave = 52,
    NotEditable = 8,
    HideAndDontSave = 61,
}
