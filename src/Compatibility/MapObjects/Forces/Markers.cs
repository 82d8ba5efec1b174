namespace Client.MapObjects;

/// <summary>Older projectiles carry it; it does nothing.</summary>
public sealed class RawGravityTransformDown : ScriptBehaviour;

/// <summary>Older levels carry it; it does nothing.</summary>
public sealed class HostEnableBase : ScriptBehaviour;

/// <summary>Older levels carry it; it does nothing.</summary>
public sealed class HostOnlyRotateAlways : ScriptBehaviour;
