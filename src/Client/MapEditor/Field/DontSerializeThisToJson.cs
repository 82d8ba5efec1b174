namespace Client.MapEditor;

/// <summary>On what stands in the editor but is no part of the map, nor is anything below it.</summary>
public sealed class DontSerializeThisToJson : ScriptBehaviour;
