namespace Client.MapObjects;

/// <summary>A blinking beam without a warning glow.</summary>
public sealed class ConfigMapRayObject : BlinkingBeam;
