namespace Client.MapEditor;

/// <summary>On an object in the editor that isn't part of the map, like all its children.</summary>
public sealed class DontSerializeThisToJson : ScriptBehaviour;
