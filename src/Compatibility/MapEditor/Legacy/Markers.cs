namespace Client.MapEditor;

// Foreign templates of the editor may contain these components, which do nothing.

public sealed class SerializeRoot : ScriptBehaviour;

public sealed class UIMapEditorSeceltTheme : ScriptBehaviour;
