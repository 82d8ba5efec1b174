namespace Client.Player;

/// <summary>The number by which players tell each other which body of a character they mean.</summary>
public sealed class RigidBodyIdentMapping : ScriptBehaviour
{
    public int Index;
}
