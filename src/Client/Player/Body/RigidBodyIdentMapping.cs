namespace Client.Player;

/// <summary>The number by which network messages identify this rigid body of a character.</summary>
public sealed class RigidBodyIdentMapping : ScriptBehaviour
{
    public int Index;
}
