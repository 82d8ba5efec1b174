namespace Client.MapObjects;

/// <summary>Marks a projectile that falls by itself.</summary>
public sealed class RawGravityTransformDown : ScriptBehaviour;

/// <summary>Older levels carry it; it does nothing.</summary>
public sealed class HostEnableBase : ScriptBehaviour;

/// <summary>Older levels carry it; it does nothing.</summary>
public sealed class HostOnlyRotateAlways : ScriptBehaviour;
