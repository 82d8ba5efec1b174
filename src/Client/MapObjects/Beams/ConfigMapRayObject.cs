namespace Client.MapObjects;

public sealed class ConfigMapRayObject : BlinkingBeam;
