namespace Client.MapEditor;

// Templates of the editor carry them; they do nothing.

public sealed class SerializeRoot : ScriptBehaviour;

public sealed class UIMapEditorSeceltTheme : ScriptBehaviour;
