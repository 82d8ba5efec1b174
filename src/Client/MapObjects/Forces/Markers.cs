namespace Client.MapObjects;

/// <summary>On a projectile that falls by itself.</summary>
[Spare]
public sealed class RawGravityTransformDown : ScriptBehaviour;

/// <summary>Older levels carry it; it does nothing.</summary>
[Spare]
public sealed class HostEnableBase : ScriptBehaviour;

/// <summary>Older levels carry it; it does nothing.</summary>
[Spare]
public sealed class HostOnlyRotateAlways : ScriptBehaviour;
