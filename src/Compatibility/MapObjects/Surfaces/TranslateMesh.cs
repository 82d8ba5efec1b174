namespace Client.MapObjects;

/// <summary>A conveyor of any shape: it pushes objects around itself, clockwise on the screen, or counterclockwise if it faces the other way.</summary>
public sealed class TranslateMesh : Conveyor
{
    protected override Vector3 GetAcceleration(Vector3 normal) => Vector3.Cross(LevelPlane.GetDepthAxis(transform), normal).normalized * force;
}
