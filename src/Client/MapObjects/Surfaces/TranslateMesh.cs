namespace Client.MapObjects;

/// <summary>A moving surface of any shape: it carries along its skin, around its forward axis.</summary>
public sealed class TranslateMesh : MovingSurface
{
    protected override Vector3 PushAt(Vector3 normal) => Quaternion.LookRotation(transform.forward, normal) * Vector3.left * force;
}
