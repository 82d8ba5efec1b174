namespace Client.Player;

/// <summary>Makes a character that stands in a scene the one that is played here.</summary>
public sealed class LocalPlayer : ScriptBehaviour
{
    protected override void Start() => GetComponent<PlayerRootScript>()?.SetHasControl();
}
