namespace EngineApi;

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
