namespace Client.Player;

/// <summary>Lets the player control a character that is already in the scene.</summary>
public sealed class LocalPlayer : ScriptBehaviour
{
    protected override void Start() => GetComponent<PlayerRootScript>()?.SetHasControl();
}
