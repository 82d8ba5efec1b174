namespace Client.MapObjects;

/// <summary>A conveyor of any shape: it pushes objects along its surface, around the axis towards the viewer. Turned round, it runs the other way.</summary>
public sealed class TranslateMesh : MovingSurface
{
    protected override Vector3 GetAcceleration(Vector3 normal) => Vector3.Cross(LevelPlane.GetDepthAxis(transform), normal).normalized * force;
}
