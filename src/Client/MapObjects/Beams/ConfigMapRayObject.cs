namespace Client.MapObjects;

/// <summary>A plain blinking beam.</summary>
public sealed class ConfigMapRayObject : BlinkingBeam;
