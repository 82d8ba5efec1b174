using Client.Core;

namespace Client.MapObjects;

/// <summary>Kicks the bodies on and above the object.</summary>
public sealed class ApplyRigidbodyForceUpward : StartKick
{
    protected override IEnumerable<Rigidbody> Bodies() => GetComponentsInParent<Rigidbody>();
}

/// <summary>Kicks the bodies on, above and below the object.</summary>
public sealed class ApplyRigidbodyForceFully : StartKick
{
    protected override IEnumerable<Rigidbody> Bodies() => this.GetComponentsFully<Rigidbody>().Distinct();
}
