namespace Client.Player;

/// <summary>The number that identifies a body of a character in network messages.</summary>
public sealed class RigidBodyIdentMapping : ScriptBehaviour
{
    public int Index;
}
