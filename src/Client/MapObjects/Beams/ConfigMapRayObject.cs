namespace Client.MapObjects;

/// <summary>A beam that blinks or is always on, without a warning glow.</summary>
public sealed class ConfigMapRayObject : BlinkingBeam;
