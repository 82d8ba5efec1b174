using Client.Core;

namespace Client.MapObjects;

/// <summary>Kicks the rigid bodies of the object and its parents: "upward" in the hierarchy, not in the level.</summary>
public sealed class ApplyRigidbodyForceUpward : InitialImpulse
{
    protected override IEnumerable<Rigidbody> Bodies() => GetComponentsInParent<Rigidbody>();
}

/// <summary>Kicks the rigid bodies of the object, its parents and its children.</summary>
public sealed class ApplyRigidbodyForceFully : InitialImpulse
{
    protected override IEnumerable<Rigidbody> Bodies() => this.GetComponentsFully<Rigidbody>().Distinct();
}
