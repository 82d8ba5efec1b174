namespace Client.Player;

/// <summary>On an effect: one of its sounds is heard whenever it appears.</summary>
public sealed class PlaysSound : ScriptBehaviour
{
    public AudioClip[] clips = [];

    protected override void OnEnable() => BattleSound.PlayAny(PlayerRootScript.self, clips);
}
