namespace Client.MapEditor;

/// <summary>Marks an object in the editor that isn't saved with the map, nor are its children.</summary>
public sealed class DontSerializeThisToJson : ScriptBehaviour;
