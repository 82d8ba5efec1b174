namespace Client.Player;

/// <summary>Makes a body a part of its character.</summary>
public sealed class RigidbodiesBodyUnit : ScriptBehaviour
{
    [NotCopied]
    public PlayerRootScript? controller;

    protected override void Start() => controller = GetComponentInParent<PlayerRootScript>();
}
