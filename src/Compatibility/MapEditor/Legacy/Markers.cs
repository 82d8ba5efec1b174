namespace Client.MapEditor;

// Templates of the editor contain these components; they do nothing.

public sealed class SerializeRoot : ScriptBehaviour;

public sealed class UIMapEditorSeceltTheme : ScriptBehaviour;
