namespace Client.MapObjects;

/// <summary>Marks the root object of a breakable wall.</summary>
public sealed class PhysicalBrokenClipRoot : ScriptBehaviour;
