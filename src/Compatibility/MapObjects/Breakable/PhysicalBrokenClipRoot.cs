namespace Client.MapObjects;

/// <summary>Marks the top of a wall.</summary>
public sealed class PhysicalBrokenClipRoot : ScriptBehaviour;
